/** Every rule under its own name: for the server, the benchmarks and whoever wants to try one from a script. */
export * from './ai';
export * from './content';
export * from './economy';
export * from './fleet';
export * from './host';
export * from './party';
export * from './state';
export * from './threats';
