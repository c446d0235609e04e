/** Starts the client. Importing the code files runs nothing; the loader calls this once, after all have run. */

export function startClient(): void {}
