/** The door to a party's whole life: its making, its years, its saves, and the orders that may change it. */
export * from './made-names';
export * from './migration';
export * from './new-party';
export * from './orders';
export { wholeNumber } from './orders-reading';
export type * from './orders-sent';
export * from './save-transfer';
export { сетьРасшифровать } from './saved-room-party';
export * from './saves';
export * from './seats';
export * from './year-ahead';
export * from './year-step';
