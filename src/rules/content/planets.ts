/** What makes a world particular: its calling, its trait and what lies under its crust. */
import type { Colony, Star } from '../state/party-records';
import type { PlanetAffinity, PlanetKind, PlanetTrait, ResourceId, ResourceType } from './rows';

/**
 * The specialisation a kind of world is made for, and the one it can never take. Bans stand only where the world
 * makes the work impossible.
 */
export const PLANET_SPEC_AFFINITY: Readonly<Record<PlanetKind, PlanetAffinity>> = {
  ocean: { native: 'farm', banned: 'forge' },
  toxic: { native: 'lab', banned: null },
  rocky: { native: 'mine', banned: null },
  desert: { native: 'fort', banned: null },
  lava: { native: 'mine', banned: 'farm' },
  ice: { native: 'lab', banned: null },
  gas: { native: 'yard', banned: 'farm' },
  gasblue: { native: 'yard', banned: 'farm' },
  violet: { native: 'lab', banned: 'forge' },
  metal: { native: 'forge', banned: 'farm' },
  terran: { native: 'farm', banned: null },
  jungle: { native: 'farm', banned: 'yard' },
  crystal: { native: 'lab', banned: 'forge' },
  ruins: { native: 'lab', banned: null },
  crust: { native: 'mine', banned: 'farm' },
  bastion: { native: 'fort', banned: null },
  storm: { native: 'yard', banned: 'fort' },
  tidal: { native: 'lab', banned: null },
};

/**
 * Effects are signed shares, and `desc` repeats them in words, so change both together. `good`
 * sums up a trait as a whole: seismic counts as bad though it adds 50% to mining. With `kinds`
 * null, ruins and unrest can fall to any world, and for kinds that no list names, such as terran
 * or metal, they are the whole choice.
 */
export const PLANET_TRAITS: readonly PlanetTrait[] = [
  {
    id: 'ore',
    name: 'Рудные жилы',
    icon: '⛏',
    good: true,
    hidden: true,
    kinds: ['rocky', 'lava', 'desert'],
    eff: { ind: 0.25, mine: 0.4 },
    desc: 'Богатые залежи у самой поверхности: +25% к производству и +40% к добыче сырья.',
  },
  {
    id: 'fertile',
    name: 'Плодородные долины',
    icon: '🌱',
    good: true,
    kinds: ['ocean', 'rocky', 'violet'],
    eff: { food: 0.25 },
    desc: 'Мягкий климат и живая почва: +25% к пище.',
  },
  {
    id: 'ruins',
    name: 'Древние руины',
    icon: '🏛',
    good: true,
    kinds: null,
    eff: { sci: 0.25 },
    desc: 'Наследие исчезнувшей цивилизации: +25% к науке колонии.',
  },
  {
    id: 'crystal',
    name: 'Кристальные поля',
    icon: '💎',
    good: true,
    hidden: true,
    kinds: ['ice', 'desert', 'violet'],
    eff: { money: 0.3 },
    desc: 'Редкие кристаллы идут на экспорт: +30% к доходу.',
  },
  {
    id: 'lowgrav',
    name: 'Низкая гравитация',
    icon: '🪶',
    good: true,
    kinds: ['rocky', 'ice', 'desert'],
    eff: { shipCost: -0.15 },
    desc: 'Взлёт почти ничего не стоит: корабли здесь дешевле на 15%.',
  },
  {
    id: 'seismic',
    name: 'Сейсмическая кора',
    icon: '🌋',
    good: false,
    hidden: true,
    kinds: ['lava', 'rocky', 'toxic'],
    eff: { ind: -0.2, mine: 0.5 },
    desc: 'Толчки рушат цеха: −20% к производству. Зато недра вскрыты: +50% к добыче сырья.',
  },
  {
    id: 'storms',
    name: 'Магнитные бури',
    icon: '🌀',
    good: false,
    kinds: ['gas', 'gasblue', 'violet'],
    eff: { def: -0.25 },
    desc: 'Помехи сбивают наводку: −25% к обороне системы.',
  },
  {
    id: 'barren',
    name: 'Мёртвая почва',
    icon: '🥀',
    good: false,
    hidden: true,
    kinds: ['toxic', 'ice', 'lava', 'desert'],
    eff: { food: -0.25 },
    desc: 'Растёт только в теплицах: −25% к пище.',
  },
  {
    id: 'unrest',
    name: 'Дурная слава',
    icon: '💀',
    good: false,
    kinds: null,
    eff: { morale: -0.2 },
    desc: 'Сюда ссылали каторжан: −20% к росту морали.',
  },
];

/** In the order of stores, markets and screens. */
export const RESOURCES: readonly ResourceType[] = [
  { id: 'metal', name: 'МЕТАЛЛ', icon: '⛓', color: '#b8c4d8' },
  { id: 'crystal', name: 'КРИСТАЛЛЫ', icon: '💎', color: '#7fd8ff' },
  { id: 'gas', name: 'ГАЗ', icon: '☁', color: '#c792ff' },
];

/**
 * The Record type makes a new planet kind fail to compile until it is given a resource here.
 */
export const PLANET_RESOURCE: Readonly<Record<PlanetKind, ResourceId>> = {
  ocean: 'gas',
  toxic: 'metal',
  rocky: 'metal',
  desert: 'crystal',
  lava: 'metal',
  ice: 'crystal',
  gas: 'gas',
  gasblue: 'gas',
  violet: 'crystal',
  metal: 'metal',
  terran: 'crystal',
  jungle: 'crystal',
  crystal: 'crystal',
  ruins: 'crystal',
  crust: 'metal',
  bastion: 'metal',
  storm: 'gas',
  tidal: 'metal',
};

/** What a poor system yields of food and industry, beside a usual one. */
export const POOR_YIELD = 0.75;

/** Chance that nothing worth mining lies under a star's worlds. */
export const BARREN_CRUST_CHANCE = 0.18;

/** Raw materials that a ship takes: metal by hull size, crystals by weapon, gas by engine. */
export const RES_PER_HULL_SIZE = 0.06;
export const RES_PER_WEAPON = 0.5;
export const RES_PER_ENGINE = 0.7;

/**
 * Null, undefined and unknown ids all give undefined, so callers need not check the id first.
 */
export function traitById(id: string | null | undefined): PlanetTrait | undefined {
  return PLANET_TRAITS.find((trait) => trait.id === id);
}

/**
 * One effect of the colony's trait as a number that can be added straight away. A seismic colony
 * gives 0.5 for `mine`, −0.2 for `ind` and 0 for `food`.
 */
export function colonyTraitEff(colony: Colony, key: keyof PlanetTrait['eff']): number {
  // The final `|| 0` covers three cases at once: no trait, an id not in the table, and a trait
  // without this key. Without it undefined would reach the caller's sums and turn them into NaN.
  return (colony.trait && traitById(colony.trait)?.eff[key]) || 0;
}

/**
 * Keeps the order of the table and includes hidden traits. For lava it gives ore, ruins, seismic,
 * barren and unrest.
 */
export function traitsForKind(kind: PlanetKind): PlanetTrait[] {
  return PLANET_TRAITS.filter(({ kinds }) => !kinds || kinds.includes(kind));
}

export function resourceById(id: string | null | undefined): ResourceType | undefined {
  for (const resource of RESOURCES) if (resource.id === id) return resource;
  return undefined;
}

/**
 * A kind missing from the table counts as a metal world, so the result is a valid resource id for
 * any string.
 */
export function planetResource(kind: string): ResourceId {
  return Object.hasOwn(PLANET_RESOURCE, kind) ? PLANET_RESOURCE[kind as PlanetKind] : 'metal';
}

/**
 * A world yields one of the three resources in full and the others not at all: ocean gives 1 for
 * gas and 0 for metal and crystal. It looks at the kind alone; whether the crust is barren is told
 * by `starHasOre`.
 */
export function resourceYieldOf(kind: string, resource: string): 0 | 1 {
  return planetResource(kind) === resource ? 1 : 0;
}

/**
 * A star whose `barrenCrust` is unset counts as having ore; a missing star does not.
 */
export function starHasOre(star: Star | null | undefined): boolean {
  return Boolean(star && !star.barrenCrust);
}

/**
 * Null has two causes here, no star or a barren crust, the same cases in which `starHasOre` is
 * false. A star without a visual kind is taken as rocky and so gives metal.
 */
export function starResource(star: Star | null | undefined): ResourceId | null {
  return star && !star.barrenCrust ? planetResource(star.visual?.kind ?? 'rocky') : null;
}
