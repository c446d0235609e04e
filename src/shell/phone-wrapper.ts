/** The phone app that serves the installed copy of the game, and hands its system back action to it. */
interface PhoneWrapper {
  /** Whether it runs on a phone, and not as a try-out in a browser. */
  наПлатформе(): boolean;
}

export function внутриОбёртки(): boolean {
  try {
    const { ОБЁРТКА } = globalThis as { ОБЁРТКА?: PhoneWrapper };
    return ОБЁРТКА?.наПлатформе() === true;
  } catch {
    return false;
  }
}
