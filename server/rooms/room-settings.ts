/** What a room takes from its host and its players: only what the rules know, and no more powers than fit. */
import type { BotSeat, RoomSettings } from '../../src/net/messages';
import { clamp, isPlainRecord, RACES, SIZE_ORDER, SPECS, VICTORY_MODES } from '../../src/rules';

const MOST_SEATS = 8;
const FEWEST_SEATS = 2;
export const USUAL_SEATS = 4;
const GREATEST_SEED = 2147483647;
const LONGEST_NAME = 16;
const NAMELESS = 'ИГРОК';
const DIFFICULTIES = ['easy', 'normal', 'hard'] as const;

/** Players come before computer powers: when seats run short, the last of those leave. */
export function readRoomSettings(sent: unknown, humans: number): RoomSettings {
  const wish = isPlainRecord(sent) ? sent : {};
  const мест = Math.max(
    humans,
    clamp(Math.trunc(Number(wish.мест)) || USUAL_SEATS, FEWEST_SEATS, MOST_SEATS),
  );
  const bots = Array.isArray(wish.боты) ? wish.боты.slice(0, MOST_SEATS).map(readBot) : [];
  return {
    size: SIZE_ORDER.find((size) => size === wish.size) ?? 'medium',
    victory: VICTORY_MODES.find(({ id }) => id === wish.victory)?.id ?? 'conquest',
    difficulty: difficultyOf(wish.difficulty),
    мест,
    боты: bots.slice(0, мест - humans),
    seed: isSeed(wish.seed) ? wish.seed : undefined,
  };
}

export function readName(sent: unknown): string {
  const name = typeof sent === 'string' ? sent : '';
  // Neither markup nor the marks that clients translate: the name goes into texts of the party.
  const plain = name
    .slice(0, 200)
    .replace(/[<>§\p{C}]/gu, '')
    .trim()
    .toUpperCase();
  return [...plain].slice(0, LONGEST_NAME).join('') || NAMELESS;
}

export function readRace(sent: unknown): string {
  return RACES.find(({ id }) => id === sent)?.id ?? '';
}

export function readSpec(sent: unknown): string {
  return typeof sent === 'string' && Object.hasOwn(SPECS, sent) ? sent : '';
}

export function readColor(sent: unknown): string {
  return typeof sent === 'string' && /^#[0-9a-f]{6}$/i.test(sent) ? sent : '';
}

/** The number by which a client knows its orders and its news. */
export function readNumber(sent: unknown): number | undefined {
  const number = Number(sent ?? Number.NaN);
  return Number.isSafeInteger(number) ? number : undefined;
}

function readBot(sent: unknown): BotSeat {
  const { раса, сложность } = isPlainRecord(sent) ? sent : {};
  return { раса: readRace(раса) || null, сложность: difficultyOf(сложность) };
}

function difficultyOf(sent: unknown): (typeof DIFFICULTIES)[number] {
  return DIFFICULTIES.find((each) => each === sent) ?? 'normal';
}

function isSeed(sent: unknown): sent is number {
  return Number.isInteger(sent) && (sent as number) >= 1 && (sent as number) <= GREATEST_SEED;
}
