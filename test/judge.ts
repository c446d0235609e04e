/** Says which share of the values is good enough. The program fails when it is too small. */
export function judge(name: string, values: readonly number[], most: number, share = 0.99): void {
  const sorted = [...values].sort((a, b) => a - b);
  const good = sorted.filter((value) => value <= most).length / sorted.length;
  const at = (share: number) => sorted[Math.floor((sorted.length - 1) * share)]?.toFixed(1);
  console.log(
    `${name}: ${(100 * good).toFixed(2)} % of ${sorted.length} (median ${at(0.5)}, 99 % ${at(0.99)}, most ${at(1)})`,
  );
  if (!(good >= share)) process.exitCode = 1;
}
