import { timeRooms } from './bench-rooms';

const l = await timeRooms();
for (const [k, v] of Object.entries(l)) {
  const s = [...(v as number[])].sort((a, b) => a - b);
  const at = (q: number) => s[Math.min(s.length - 1, Math.floor(s.length * q))]?.toFixed(1);
  console.log(k, s.length, at(0.5), at(0.9), at(0.99), at(1));
}
