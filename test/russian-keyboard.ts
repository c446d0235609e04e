/** A code as somebody types it who reads it for Russian: only letters that look like none of the keyboard's stay. */
export function typedInRussian(code: string): string {
  const typed = [...code.toLowerCase()].map(
    (sign) => 'авезікмнорстух'['abe3ikmhopctyx'.indexOf(sign)] ?? sign,
  );
  return typed.join('');
}
