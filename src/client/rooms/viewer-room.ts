import type { Blueprint } from '../../rules/fleet';
import type { Seat, StarId } from '../../rules/state';

/** A fleet on the map: parked at a star, or under way between two. */
export interface FleetViewRequest {
  readonly ownerId: Seat;
  readonly starId?: StarId;
  readonly fromId?: StarId;
  readonly toId?: StarId;
}

/** What the ship and fleet viewer offers the other rooms. */
export interface ViewerRoom {
  открытьОсмотр(design: Blueprint): void;
  открытьОсмотрКорпуса(hullId: number, isColonizer?: boolean): void;
  открытьОсмотрСтанции(starId: StarId): void;
  открытьОсмотрФлота(request: FleetViewRequest): void;
  /** Another screen takes the place of the game. */
  closeViewers(): void;
  /** Lets go of the ship in focus; answers whether there was one. */
  снятьФокусФлота(): boolean;
}
