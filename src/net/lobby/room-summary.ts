/** One reading of a room's settings for all who draw or announce them: people first, then computer powers. */
import { ПРЕДЕЛ_ДЕРЖАВ } from '../../rules/party';
import { clamp, случайноеСемя } from '../../rules/state';
import { type BotSeat, FEWEST_SEATS, type RoomSettings, type RoomState, USUAL_SEATS } from '../messages';
import { СЕТЬ } from '../session-record';
import { ЛОББИ } from './lobby';

const USUAL: RoomSettings = {
  size: 'medium',
  victory: 'conquest',
  difficulty: 'normal',
  мест: USUAL_SEATS,
  боты: [],
};

/** The host draws the seed, once: the galaxy shown before the start is then the one that is played. */
export function настройкиКомнаты(
  room: Pick<RoomState, 'настройки'> | null | undefined,
  humans: number,
): RoomSettings {
  const told = room?.настройки;
  const known = told && Object.keys(told).length ? told : СЕТЬ.ведущий ? ЛОББИ.настройки : null;
  const settings: RoomSettings = { ...USUAL, ...known };
  settings.мест = clamp(Math.trunc(Number(settings.мест)) || USUAL.мест, FEWEST_SEATS, ПРЕДЕЛ_ДЕРЖАВ);
  settings.боты = computerSeats(settings, known?.боты)
    .slice(0, Math.max(0, settings.мест - Math.max(1, humans)))
    .map(({ раса, сложность }) => ({ раса: раса || null, сложность: сложность || 'normal' }));
  if (settings.seed == null && СЕТЬ.ведущий) settings.seed = случайноеСемя();
  return settings;
}

/** Older rooms only count them. */
function computerSeats({ difficulty, мест, opponents }: RoomSettings, told: unknown): readonly BotSeat[] {
  if (Array.isArray(told)) return told;
  const wished = typeof told === 'number' ? told : Math.max(0, (opponents ?? 1) - 1);
  const count = clamp(Math.trunc(wished) || 0, 0, мест - 1);
  return Array.from({ length: count }, () => ({ раса: null, сложность: difficulty || 'normal' }));
}
