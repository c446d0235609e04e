/** The per-frame callback of the client. */

/** A battle covers the whole map. */
export function картаПодБоем(): boolean {
  const battle = document.getElementById('battle-screen');
  return battle !== null && !battle.classList.contains('в-углу');
}
