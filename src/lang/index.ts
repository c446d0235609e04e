/** The door to all texts: look-ups, templates, names, markup. */
export * from './data-names';
export * from './dictionary';
export * from './languages';
export * from './markers';
export * from './markup';
export * from './numbers';
export * from './phrase-translation';
export * from './ru/about';
export * from './ru/help';
export * from './searchable';
export * from './text-lookup';
