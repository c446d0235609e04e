/** The year clock of a party that is played alone. */

export function startAutoPlay(_сДоли = 0): void {}

export function stopAutoPlay(): void {}

export function performEndTurn(): void {}

export function updateSpeedButton(): void {}
