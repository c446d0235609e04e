/** The phone app that serves the installed copy of the game, and hands its system back action to it. */
interface PhoneWrapper {
  /** Whether it runs on a phone, and not as a try-out in a browser. */
  isOnPhone(): boolean;
}

export function внутриОбёртки(): boolean {
  try {
    const { phoneWrapper } = globalThis as { phoneWrapper?: PhoneWrapper };
    return phoneWrapper?.isOnPhone() === true;
  } catch {
    return false;
  }
}
