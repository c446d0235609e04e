/** The short description on a star's card, composed once, in the language then in force. */
import { reworded, t, wordedText } from '../../lang';
import { hashStr, mulberry32 } from './numbers';
import type { Richness, Star, StarLore } from './party-records';
import { PLANET_TYPE_LABEL, pickStarClass, STAR_TEMPS, type StarClass, type StarTemp } from './star-looks';
import { DESC_OPENERS, LORE_TAILS } from './star-texts';

const RICHNESS: Readonly<Record<Richness, string>> = { БОГАТ: 'rich', БЕДНАЯ: 'poor', СТАНД: 'std' };

const RICHNESS_LINES = 2;

/** The generator that gives a star its class, and then again its description. */
export function classGenerator(starId: string, index: number) {
  return mulberry32(hashStr(starId) ^ (index * 104729 + 7));
}

/** Describes a star that has its looks. Also sets their class, and makes the first orbiting world the main one. */
export function generateStarLore(star: Star, index: number, given?: StarClass | null): StarLore {
  const r = classGenerator(star.id, index);
  const { temp, lum, spectral } = given ?? pickStarClass(r);
  const { visual } = star;
  visual.tempColor = temp.color;
  visual.tempCode = temp.code.toLowerCase();
  visual.lum = lum;
  visual.kind = visual.planets?.[0]?.kind ?? visual.kind;
  return {
    spectral,
    tempName: starKindName(temp, lum),
    tempColor: temp.color,
    planetType: PLANET_TYPE_LABEL[visual.kind] ?? 'Неизвестная',
    traitId: visual.trait ?? null,
    description: describe(star, r),
  };
}

/** Changes what the system has in store, and the sentence about it. */
export function setRichness(star: Star, resource: Richness): void {
  const sentence = (of: Richness, line: number) => `lore.res.${RICHNESS[of]}.${line}`;
  let { description } = star.lore;
  for (let line = 0; line < RICHNESS_LINES; line++) {
    description = reworded(description, sentence(star.resource, line), sentence(resource, line));
  }
  // A new record, since copies of the party share the old one.
  star.lore = { ...star.lore, description };
  star.resource = resource;
}

/** The stored name of the star's kind, in the present language. One that has changed over has its class's bare name. */
export function starKindOf({ visual, lore }: Star): string {
  const temp = STAR_TEMPS.find(({ code }) => code.toLowerCase() === visual.tempCode);
  if (!temp) return lore.tempName;
  return lore.spectral?.startsWith(temp.code) ? starKindName(temp, lore.spectral.slice(2)) : temp.name;
}

/** Some stars change over to a class that the galaxy would lack; their description keeps the letter drawn first. */
export function spectralClass({ visual, lore }: Star): string {
  if (!lore?.spectral) return '—';
  return `${visual.tempCode?.toUpperCase() ?? lore.spectral[0]}${lore.spectral.slice(1)}`;
}

/** What a player calls such a star: a giant is never named as a dwarf. */
function starKindName(temp: StarTemp, lum: string): string {
  if (lum === 'III') return t(`giant.${temp.code}`) || temp.name;
  return lum === 'IV' ? temp.name + t('star.subgiant') : temp.name;
}

function describe({ visual, resource }: Star, r: () => number): string {
  const kind = DESC_OPENERS[visual.kind] ? visual.kind : 'rocky';
  const richness = RICHNESS[resource] ?? 'std';
  const opener = Math.floor(r() * 3);
  const line = Math.floor(r() * RICHNESS_LINES);
  const sentences = [
    wordedText(`lore.${kind}.${opener}`, DESC_OPENERS[kind][opener]),
    t(`lore.res.${richness}.${line}`),
  ];
  const tails = {
    rings: visual.hasRing,
    asteroids: visual.asteroids.length > 0,
    moons: visual.moons.length > 1,
  };
  for (const tail of ['rings', 'asteroids', 'moons'] as const) {
    if (tails[tail]) sentences.push(wordedText(`lore.tail.${tail}`, LORE_TAILS[tail]));
  }
  return sentences.join(' ');
}
