/** Every order by its name, with the data that a player's client sends with it. */
import type { ProjectKind, QueuedProject } from '../economy';
import type { Blueprint, Relation, ShipId } from '../fleet';
import type { Alloc, ResearchRef, Seat, StarId } from '../state/party-records';

export interface OrdersSent {
  флот: { корабли: readonly ShipId[]; куда: StarId };
  продать: { корабли: readonly ShipId[] };
  refit: { корабли: readonly ShipId[] };
  колония: { корабль: ShipId | null; звезда: StarId | null };

  /** `id` names the building, `чертёж` the design of a ship. */
  очередь: { звезда: StarId; вид: ProjectKind; id?: number | null; чертёж?: string | null };
  ускорить: { звезда: StarId };
  снятьОчередь: { звезда: StarId };
  cancelWaiting: { звезда: StarId; project: QueuedProject };
  abandonColony: { звезда: StarId };
  налог: { звезда: StarId; ставка: number };
  доли: { звезда: StarId; alloc: Alloc };
  /** The household of one colony, or a habit of the whole power, which needs no star. */
  хозяйство: {
    звезда?: StarId;
    alloc?: Alloc;
    налог?: number;
    spec?: string | null;
    автонайм?: boolean;
    пределКонвоев?: number;
  };
  convoys: { isOn: boolean };
  торговля: { ресурс: string; сколько: number; покупка: boolean };

  дипломатия: { кому: Seat; состояние: Relation; причина?: string };
  refuseOffer: { кому: Seat };

  наука: { разработка?: ResearchRef; раскол?: number; области?: readonly number[] };
  queueResearch: { разработка: ResearchRef };
  dropResearch: { разработка: ResearchRef };
  доктрина: { id: string };

  чертёж: { чертёж: Blueprint };
  чертёжУбрать: { id: string };
}

export type OrderName = keyof OrdersSent;

/** An order as it travels: its data beside its name. */
export type Order<Name extends OrderName = OrderName> = {
  [Each in Name]: { readonly что: Each } & Readonly<OrdersSent[Each]>;
}[Name];
