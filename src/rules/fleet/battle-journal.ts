/** The journal of a battle that a human seat takes part in. Writing it never changes the battle. */
import type { BattleJournal, FighterName, HitKind, ReplayFrame, ReplayHit } from './battle-records';

/** Whatever can be hit: a ship, or a piece of a colony's defence. */
export interface BattleTarget {
  id: FighterName;
  hp: number;
  shield?: number;
}

/** Whoever hits. A piece of a colony's defence has no design. */
export interface BattleShooter {
  id: FighterName;
  blueprintSnapshot?: { weaponId: number };
}

/** A new journal, or null when nobody will watch the battle. */
export function журналБоя(visible: boolean): BattleJournal | null {
  return visible ? { frames: [], current: null, targets: null } : null;
}

export function фазаЖурнала(
  journal: BattleJournal | null | undefined,
  phase: ReplayFrame['phase'],
  round = 0,
): void {
  if (!journal) return;
  journal.current = { phase, round, hits: [] };
  journal.targets = new Map();
  journal.frames.push(journal.current);
}

/** Writes the state of a target after a hit into the open frame. */
export function попаданиеВЖурнал(
  journal: BattleJournal | null | undefined,
  target: BattleTarget,
  source: BattleShooter | null | undefined,
  kind: HitKind = 'shot',
): void {
  if (!journal?.current) return;
  const hit = replayHitOf(journal, target.id);
  hit.hp = Math.max(0, target.hp);
  hit.shield = Math.max(0, target.shield ?? 0);
  hit.from = source?.id ?? null;
  hit.weaponId = source?.blueprintSnapshot?.weaponId ?? null;
  hit.kind = kind;
}

/** The target's one entry in the open frame, made at its first hit. */
export function replayHitOf(journal: BattleJournal, id: FighterName): ReplayHit {
  const known = journal.targets?.get(id);
  if (known) return known;
  const hit: ReplayHit = { id, hp: 0, shield: 0, from: null, weaponId: null, kind: 'shot' };
  journal.targets?.set(id, hit);
  journal.current?.hits.push(hit);
  return hit;
}

/** The frames worth playing: those in which somebody was hit or missed. */
export function eventfulFrames(journal: BattleJournal | null): ReplayFrame[] {
  return (journal?.frames ?? []).filter((frame) => frame.hits.length > 0 || (frame.промахи?.length ?? 0) > 0);
}
