/** What a room takes from its host and its players: only what the rules know, and no more powers than fit. */
import { type BotSeat, FEWEST_SEATS, type RoomSettings, USUAL_SEATS } from '../../src/net/messages';
import {
  clamp,
  isPlainRecord,
  RACES,
  SIZE_ORDER,
  VICTORY_MODES,
  wholeNumber,
  ПРЕДЕЛ_ДЕРЖАВ,
} from '../../src/rules';
import { seenSigns } from '../seen-signs';
import type { Member, Room } from './room';

const GREATEST_SEED = 2147483647;
const LONGEST_NAME = 16;
const NAMELESS = 'ИГРОК';
/** Burmese sets up to four marks on one letter, and no writing more. Others would be drawn over the lines around it. */
const MANY_MARKS = /([\p{Mn}\p{Me}]{4})[\p{Mn}\p{Me}]+/gu;
const LETTER = /[^\s\p{M}]/u;
const DIFFICULTIES = ['easy', 'normal', 'hard'] as const;

/**
 * Players come before computer powers: when seats run short, the last of those leave, and one whose race somebody else
 * holds gets another by chance.
 */
export function readRoomSettings(sent: unknown, players: readonly { race: string }[]): RoomSettings {
  const humans = players.length;
  const wish = isPlainRecord(sent) ? sent : {};
  const мест = Math.max(humans, clamp(wholeNumber(wish.мест) || USUAL_SEATS, FEWEST_SEATS, ПРЕДЕЛ_ДЕРЖАВ));
  const taken = new Set<string | null>(players.map(({ race }) => race));
  const bots = (Array.isArray(wish.боты) ? wish.боты : []).slice(0, мест - humans).map(readBot);
  for (const bot of bots) {
    if (taken.has(bot.раса)) bot.раса = null;
    else taken.add(bot.раса);
  }
  return {
    size: SIZE_ORDER.find((size) => size === wish.size) ?? 'medium',
    victory: VICTORY_MODES.find(({ id }) => id === wish.victory)?.id ?? 'conquest',
    difficulty: difficultyOf(wish.difficulty),
    мест,
    боты: bots,
    seed: isSeed(wish.seed) ? wish.seed : undefined,
  };
}

/** What the room is told of its host's wishes: whatever has no place now is back as soon as there is one. */
export function fittingSettings({ settings, members }: Pick<Room, 'settings' | 'members'>) {
  return settings.мест ? readRoomSettings(settings, members) : settings;
}

/** A host's screen knows only what fits, and sends it with every change: the powers it has left alone stay as wished. */
export function readWishes(sent: unknown, room: Pick<Room, 'settings' | 'members'>): RoomSettings {
  const wishes = readRoomSettings(sent, []);
  const { боты: wished = [] } = room.settings;
  const { боты: shown = [] } = fittingSettings(room);
  const { боты } = wishes;
  if (боты.length < shown.length) return wishes;
  const isShown = ({ раса, сложность }: BotSeat, i: number) =>
    раса === shown[i]?.раса && сложность === shown[i].сложность;
  wishes.боты = [...боты.map((bot, i) => (isShown(bot, i) ? wished[i] : bot)), ...wished.slice(боты.length)];
  return wishes;
}

export function readName(sent: unknown): string {
  const name = typeof sent === 'string' ? sent : '';
  // Neither markup nor the marks that clients translate: the name goes into texts of the party.
  const plain = name
    .slice(0, 200)
    .replace(/[<>§\p{C}]/gu, '')
    .replace(MANY_MARKS, '$1')
    .trim()
    .toUpperCase();
  const short = [...plain].slice(0, LONGEST_NAME).join('');
  return LETTER.test(seenSigns(short)) ? short : NAMELESS;
}

/** A race comes with its colour, and with a direction that is open to it. */
export function readRaceChoice(sent: {
  раса?: unknown;
  spec?: unknown;
}): Pick<Member, 'race' | 'spec' | 'color'> {
  const race = RACES.find(({ id }) => id === sent.раса);
  if (!race) return { race: '', spec: '', color: '' };
  const spec = race.schools.find((school) => school === sent.spec) ?? race.spec;
  return { race: race.id, spec, color: race.color };
}

/** The number by which a client knows its orders and its news. */
export function readNumber(sent: unknown): number | undefined {
  const number = wholeNumber(sent, Number.NaN);
  return Number.isSafeInteger(number) ? number : undefined;
}

function readBot(sent: unknown): { -readonly [Field in keyof BotSeat]: BotSeat[Field] } {
  const { раса, сложность } = isPlainRecord(sent) ? sent : {};
  return { раса: RACES.find(({ id }) => id === раса)?.id ?? null, сложность: difficultyOf(сложность) };
}

function difficultyOf(sent: unknown): (typeof DIFFICULTIES)[number] {
  return DIFFICULTIES.find((each) => each === sent) ?? 'normal';
}

function isSeed(sent: unknown): sent is number {
  return Number.isInteger(sent) && (sent as number) >= 1 && (sent as number) <= GREATEST_SEED;
}
