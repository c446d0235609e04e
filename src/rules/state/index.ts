export * from './difficulty';
export * from './event-log';
export * from './news';
export * from './numbers';
export * from './open-party';
export * from './random';
export * from './records';
export * from './settings';
