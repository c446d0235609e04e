/** Every order by its name, with the data that a player's client sends with it. */
import type { HouseholdChange, ProjectKind, ProjectName, QueuedProject } from '../economy';
import type { Blueprint, Relation, ShipId } from '../fleet';
import type { Alloc, ResearchRef, Seat, StarId } from '../state/party-records';

export interface OrdersSent {
  флот: { корабли: readonly ShipId[]; куда: StarId };
  продать: { корабли: readonly ShipId[] };
  refit: { корабли: readonly ShipId[] };
  колония: { корабль: ShipId | null; звезда: StarId | null };

  /** `id` names the building, `чертёж` the design of a ship. */
  очередь: { звезда: StarId; вид: ProjectKind; id?: number | null; чертёж?: string | null };
  /** `job` names the one that ran on the player's screen: another may run by the time this arrives. */
  ускорить: { звезда: StarId; job?: ProjectName | null };
  снятьОчередь: { звезда: StarId; job?: ProjectName | null };
  cancelWaiting: { звезда: StarId; project: QueuedProject };
  abandonColony: { звезда: StarId };
  налог: { звезда: StarId; ставка: number };
  доли: { звезда: StarId; alloc: Alloc };
  /** What was changed in the household of one colony, or in that of the whole power, which needs no star. */
  хозяйство: HouseholdChange & {
    звезда?: StarId;
    alloc?: Alloc;
    taxEverywhere?: number;
    автонайм?: boolean;
    пределКонвоев?: number;
  };
  convoys: { isOn: boolean };
  торговля: { ресурс: string; сколько: number; покупка: boolean };

  /** A yes to an offer or a demand that has run out by the time it arrives is no request of one's own. */
  дипломатия: { кому: Seat; состояние: Relation; причина?: string; isAnswer?: boolean };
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
