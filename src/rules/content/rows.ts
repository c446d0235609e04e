/**
 * The rows of the content tables. No rule writes them after load; only their texts change, in place, with the
 * language, so every field but those is read-only.
 */
import type { Colony, ResearchRef, WinReason } from '../state/party-records';
import type { AchievementSummary } from '../threats/threat-records';

export type RaceId = 'terran' | 'krogan' | 'zevran' | 'sylph' | 'aquarid' | 'noctis' | 'vex' | 'harund';
export type SpecCode = 'UNIV' | 'VOEN' | 'NAUCH' | 'PROM' | 'PACIF' | 'ENGIN' | 'ANALIT' | 'FANAT';

/** Keys shared by race traits, doctrines, colony specialisations and planet traits. */
export type EffectKey =
  | 'ind'
  | 'sci'
  | 'food'
  | 'money'
  | 'morale'
  | 'popCap'
  | 'def'
  | 'speed'
  | 'atk'
  | 'hp'
  | 'shipCost'
  | 'resCost'
  | 'w_laser'
  | 'w_missile'
  | 'mine'
  | 'resStore'
  | 'repair';
/** Signed numbers by key; a missing key counts as 0. */
export type EffectMap = Readonly<Partial<Record<EffectKey, number>>>;

export type BuildingEffectKey =
  | 'farmBonus'
  | 'indBonus'
  | 'sciBonus'
  | 'incomeMult'
  | 'moraleMult'
  | 'repairMult'
  | 'flatFood'
  | 'flatInd'
  | 'flatSci'
  | 'tradeMult'
  | 'growthBoost'
  | 'defBonus'
  | 'mineDamage'
  | 'shield'
  | 'expBonus'
  | 'speedMult'
  | 'slowEnemy'
  | 'popCap'
  | 'resStore'
  | 'mine'
  | 'стабильноеСветило';
export type ArtefactEffectKey =
  | 'flatMoney'
  | 'flatSci'
  | 'growthBoost'
  | 'defBonus'
  | 'popCapMult'
  | 'expBonus'
  | 'fleetSpeedMult'
  | 'fleetDefMult'
  | 'fleetAtkMult';

interface PartRow {
  readonly id: number;
  name: string;
  /** Space it takes in a hull; for a hull, the space it offers. */
  readonly size: number;
  readonly cost: number;
  /** Theory level at which it enters research; 0 is open from the start. */
  readonly treq: number;
  /** The level under the older balance, read only when an old party is converted. */
  readonly legacyTreq: number;
}

export interface HullType extends PartRow {
  readonly colonizer: boolean;
  readonly speedBonus?: number;
}

export interface EngineType extends PartRow {
  readonly power: number;
  /** Lift of one engine, in units of weight. */
  readonly подъём: number;
  /** Share of extra space that a hull with this engine offers. */
  readonly простор: number;
}

export interface ArmorType extends PartRow {
  readonly protect: number;
}

export type WeaponClass = 'laser' | 'missile' | 'plasma' | 'beam';
export type WeaponHabit =
  'приспособление' | 'картечь' | 'бронебой' | 'упреждение' | 'споры' | 'осколочное' | 'расчёт' | 'разъедание';
export type ShotLook = 'adapt' | 'shard' | 'lance' | 'wind' | 'spore' | 'flak' | 'calc' | 'acid';
/** What a weapon's shots look like: a race's own, those of the heaviest common gun, or those of the weapon's class. */
export type WeaponLook = WeaponClass | ShotLook | 'ultimate';

export interface WeaponType extends PartRow {
  readonly mass: number;
  /** Damage of one shot. */
  readonly power: number;
  readonly rate: number;
  readonly cls: WeaponClass;
  /** The race that alone may use it. */
  readonly раса?: RaceId;
  readonly приём?: WeaponHabit;
  readonly вид?: ShotLook;
  readonly цвет?: string;
}

export type BuildingCategory = 'FARM' | 'IND' | 'SCI' | 'MORALE' | 'ECON' | 'DEF';

export interface BuildingType {
  readonly id: number;
  name: string;
  readonly cat: BuildingCategory;
  readonly cost: number;
  readonly treq: number;
  readonly legacyTreq: number;
  readonly eff: Readonly<Partial<Record<BuildingEffectKey, number>>>;
  readonly upkeep: number;
  /** Units of production the build takes. */
  readonly work: number;
  readonly minYears: number;
  desc: string;
}

export interface ArtefactType {
  readonly id: number;
  readonly name: string;
  readonly desc: string;
  readonly eff: Readonly<Partial<Record<ArtefactEffectKey, number>>> & { readonly maxMorale?: true };
}

export type DesignRole = 'разведка' | 'бой' | 'налёт' | 'колония' | 'линейный';

export interface DesignPreset {
  readonly ключ: string;
  readonly hullId: number;
  readonly роль: DesignRole;
}

export interface StartingSet {
  readonly money?: number;
  readonly pop?: number;
  readonly buildings?: readonly number[];
  readonly ships?: readonly { readonly bp: string; readonly n: number }[];
  /** Number of research items completed in advance. */
  readonly research?: number;
  /** The capital's surroundings start explored. */
  readonly scout?: boolean;
  text: string;
}

export interface Race {
  readonly id: RaceId;
  name: string;
  readonly spec: SpecCode;
  /** Development directions this race may take, the default first. */
  readonly schools: readonly SpecCode[];
  readonly color: string;
  readonly emblem: string;
  lore: string;
  prologue: string;
  goal: string;
  gain: string;
  cost: string;
  gainSoft: string;
  costSoft: string;
  readonly start: StartingSet;
  readonly trait: EffectMap;
}

export interface DevelopmentDirection {
  readonly code: SpecCode;
  name: string;
  short: string;
  desc: string;
  readonly gain: readonly string[];
  readonly cost: readonly string[];
  readonly ind: number;
  readonly sci: number;
  readonly combat: number;
  readonly color: string;
}

export interface ScienceField {
  readonly key: 'phys' | 'chem' | 'comp' | 'bio' | 'soc';
  /** Bonus for each level above the first. */
  readonly per: number;
  readonly label: string;
  readonly fmt: (bonus: number) => string;
}

export interface TheoryLevel {
  readonly i: number;
  readonly cost: number;
  /** Levels asked of the five science fields. */
  readonly req: readonly number[];
}

export interface ResearchItem {
  readonly type: ResearchRef['type'];
  readonly id: number;
  readonly treq: number;
  readonly name: string;
  readonly desc: string;
  readonly cat?: BuildingCategory;
  /** Price of the building or part itself. */
  readonly buildCost: number;
  /** Research price, before the power's own factor. */
  readonly cost: number;
}

export interface DoctrineOption {
  readonly id: string;
  readonly name: string;
  readonly gain: string;
  readonly cost: string;
  readonly eff: EffectMap;
}

export interface DoctrineTier {
  /** Theory level that opens the tier. */
  readonly level: number;
  readonly name: string;
  readonly common: readonly DoctrineOption[];
  readonly spec: Readonly<Partial<Record<SpecCode, readonly DoctrineOption[]>>>;
}

export type PlanetKind =
  | 'ocean'
  | 'toxic'
  | 'rocky'
  | 'desert'
  | 'lava'
  | 'ice'
  | 'gas'
  | 'gasblue'
  | 'violet'
  | 'metal'
  | 'terran'
  | 'jungle'
  | 'crystal'
  | 'ruins'
  | 'crust'
  | 'bastion'
  | 'storm'
  | 'tidal';

export type ColonySpecId = 'yard' | 'farm' | 'fort' | 'lab' | 'forge' | 'mine';

export interface PlanetAffinity {
  readonly native: ColonySpecId | null;
  readonly banned: ColonySpecId | null;
}

export interface ColonySpecialisation {
  readonly id: ColonySpecId;
  name: string;
  readonly icon: string;
  gain: string;
  cost: string;
  readonly eff: EffectMap;
}

export interface PlanetTrait {
  readonly id: string;
  name: string;
  readonly icon: string;
  readonly good: boolean;
  /** Not shown until the star's depths are surveyed; it acts from the first year all the same. */
  readonly hidden?: true;
  desc: string;
  /** Planet kinds that may have it; null is every kind. */
  readonly kinds: readonly PlanetKind[] | null;
  readonly eff: EffectMap;
}

export type ResourceId = 'metal' | 'crystal' | 'gas';

export interface ResourceType {
  readonly id: ResourceId;
  name: string;
  readonly icon: string;
  readonly color: string;
}

export interface ColonyRank {
  readonly min: number;
  readonly name: string;
  readonly money: number;
  readonly ind: number;
}

export interface ColonyEvent {
  readonly id: string;
  readonly good: boolean;
  /** Yearly chance for each colony. */
  readonly chance: number;
  name: string;
  text: string;
  readonly когда?: (colony: Colony) => boolean;
  readonly чаще?: (colony: Colony) => number;
  /** Gives the key of what is told in place of `text`, where it has left the colony as it was. */
  readonly apply: (colony: Colony, rules: ColonyEventRules) => string | undefined;
}

/** The rules that colony events work with; the tables themselves know none. */
export interface ColonyEventRules {
  readonly colonyPopCap: (colony: Colony) => number;
  readonly changeMorale: (colony: Colony, by: number) => void;
  readonly trimAllocToPop: (colony: Colony) => void;
}

/** The kinds that compare a number of the summary with a threshold carry that number's own name. */
type SummaryNumber = Exclude<keyof AchievementSummary, 'пути' | 'победБезПотерь' | 'победБезВойн'>;
export type AchievementCondition =
  | { readonly вид: SummaryNumber; readonly сколько: number }
  | { readonly вид: 'победаПутём'; readonly путь: WinReason }
  | { readonly вид: 'победаБезПотерь' | 'победаБезВойн' | 'всеПути' };

export interface AchievementSection {
  readonly ключ: string;
  readonly имя: string;
}

export interface Achievement {
  readonly id: string;
  readonly раздел: string;
  readonly имя: string;
  /** The race it opens. */
  readonly раса: RaceId | null;
  readonly что: string;
  readonly зачем: string;
  readonly условие: AchievementCondition;
}

export interface VictoryMode {
  readonly id: 'conquest' | 'domination' | 'science' | 'economy' | 'timed' | 'relics';
  name: string;
  readonly icon: string;
  short: string;
  desc: string;
  readonly share?: number;
  readonly hold?: number;
  readonly minColonized?: number;
  readonly theory?: number;
  readonly score?: number;
  readonly years?: number;
}

export interface Anomaly {
  readonly id: 'hulk' | 'archive' | 'signal' | 'cache' | 'derelict' | 'storm';
  name: string;
  readonly icon: string;
  readonly good: boolean;
  readonly weight: number;
  text: string;
}

export type AdmiralEffectKey = 'attack' | 'hp' | 'speed' | 'upkeep';

export interface AdmiralTrait {
  readonly id: string;
  name: string;
  readonly icon: string;
  desc: string;
  readonly eff: Readonly<Partial<Record<AdmiralEffectKey, number>>>;
}

/** A ship's commander. The name stays Russian in the record and is translated when shown. */
export interface Admiral {
  name: string;
  trait: string;
}

export interface GalacticEventType {
  readonly id: 'supernova' | 'ionstorm' | 'refugees';
  name: string;
  readonly icon: string;
  readonly color: string;
  /** Least and greatest length. */
  readonly years: readonly [number, number];
  warn: string;
}

export type DiploStateId = 'war' | 'peace';

export interface DiplomaticState {
  readonly id: DiploStateId;
  name: string;
  readonly icon: string;
  readonly color: string;
}
