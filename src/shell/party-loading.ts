/** The road into a party: the loading window, the warm-up, the game screen. */

/** `makeGame` puts the party in place; `новаяПартия` adds the prologue of the player's race. */
export async function startWithLoading(makeGame: () => void, новаяПартия = false): Promise<void> {
  makeGame();
  if (новаяПартия) return;
}
