/** What a power owes at the end of a year, and what debt does to its fleet. */
import { caps, countedText, listTexts, msg } from '../../lang';
import { DEBT_HARD_LIMIT } from '../content';
import { addMessage, playerShips, random, removeShip, вестьИгроку, человекНаМесте } from '../state';
import type { Player } from '../state/party-records';
import { debtGraceYears, economySalvageV2, playerUpkeep, администрацияЗаХодV2 } from './index';
import { empireMorale } from './shown-figures';

/** A struck ship deserts with this chance; otherwise it is sold to cover the debt. */
const DESERTION_CHANCE = 0.35;
/** Years before the mutiny in which the player is warned again. */
const LAST_WARNINGS = 2;

/** Takes the year's upkeep and administration, then warns of debt or lets the crews mutiny. */
export function settleYear(player: Player): void {
  player.money -= playerUpkeep(player);
  player.money -= Math.max(0, администрацияЗаХодV2(player));
  player.debtYears = player.money < 0 ? (player.debtYears ?? 0) + 1 : 0;
  if (player.money >= 0) return;
  const grace = debtGraceYears(player);
  if (player.money < DEBT_HARD_LIMIT || player.debtYears > grace) mutiny(player);
  else if (человекНаМесте(player.id)) warn(player, player.debtYears, grace);
}

function warn(player: Player, years: number, grace: number): void {
  const context = { pid: player.id };
  const left = grace - years + 1;
  if (years === 1) {
    const term = yearsText(grace);
    const мораль = Math.round(empireMorale(player));
    addMessage(msg('log.treasuryNegative', { мораль, срок: term }), context);
    вестьИгроку(player.id, msg('notify.treasuryNegative', { срок: caps(term) }), 'mutiny', { sign: 'money' });
  } else if (left <= LAST_WARNINGS) {
    addMessage(msg('log.debtGrows2', { лет: yearsText(years), осталось: left }), context);
    вестьИгроку(player.id, msg('notify.debtGrows', { осталось: caps(yearsText(left)) }), 'mutiny', {
      sign: 'money',
    });
  }
}

/** One parked ship, or two in the deepest debt, deserts or is sold. The rest of the debt strikes again next year. */
function mutiny(player: Player): void {
  const parked = playerShips(player.id).filter((ship) => !ship.travel);
  const struck = Math.min(parked.length, player.money < 2 * DEBT_HARD_LIMIT ? 2 : 1);
  let fled = 0;
  for (let i = 0; i < struck; i++) {
    const [ship] = parked.splice(Math.floor(random() * parked.length), 1);
    if (random() < DESERTION_CHANCE) fled++;
    else player.money += economySalvageV2(ship);
    removeShip(ship.id);
  }
  if (struck > 0 && человекНаМесте(player.id)) report(player, fled, struck - fled);
}

function report(player: Player, fled: number, sold: number): void {
  const text = `${listTexts([
    fled > 0 ? countedText('log.crewsFled', fled, { сколько: fled }) : null,
    sold > 0 ? countedText('log.shipsForfeited', sold, { сколько: sold }) : null,
  ])}.`;
  addMessage(`⚠ ${text}`, { pid: player.id });
  вестьИгроку(player.id, caps(text), 'mutiny');
}

/** A number of years with its word. */
export function yearsText(years: number): string {
  return `${years} ${yearWord(years)}`;
}

export function yearWord(years: number): string {
  return countedText('time.year', years);
}
