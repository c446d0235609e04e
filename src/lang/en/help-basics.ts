/*
 * Holds the BASICS chapter of the English manual: a chapter name and its pages, each with a title
 * and a body. The page numbers are ids rather than positions, which is why they jump from 5 to 10
 * and from 10 to 43. JavaScript lists such whole-number keys in ascending order however they are
 * written, so moving a page within the object does not reorder it. Bodies refer to other pages by
 * their titles in quotation marks, as page 2 does with "PATHS TO VICTORY", so a renamed title must
 * be changed there too.
 */
import type { ManualGroup } from '../manual-pages';

/**
 * Bodies are template literals: line breaks are kept, each begins with one, and an empty line
 * parts the paragraphs. Worked examples must follow the figures beside them. Page 2 reaches 2180
 * points from 8 colonies at 60, 80 million people at 10 and 60 buildings at 15, that is 480 + 800
 * + 900. On page 5, 300 years at 3 seconds make 900 seconds, or 15 minutes. The advice against
 * resale on page 45 holds even for the best bloc: buying at 10 less a fifth costs 8, selling at 5
 * plus a fifth brings 6.
 */
export const EN_HELP_BASICS: ManualGroup = {
  name: 'BASICS',
  pages: {
    0: {
      title: 'UNITS OF MEASURE',
      body: `
The numbers in this game are small on purpose: you can keep them in your head.

<b>People</b> are counted in millions. "Population 12" means twelve million, and you put them to work a million at a time too.

<b>Food</b> uses the same measure: a million people eat one unit of food a year. If a colony shows "+3", its harvest could feed another three million.

<b>Money</b> is credits, ₡. For scale: a human FRIGATE costs ₡91 and its upkeep is ₡2 a year.

<b>Production</b> and <b>research points</b> (RP) are notional units of work. Production turns into buildings and ships, RP into theory levels and new projects.`,
    },
    1: {
      title: 'WHERE TO BEGIN',
      body: `
You have one system, two scouts and a coloniser. That is enough to put everything in its place within the first twenty years.

<b>1. Look around.</b> Tap your star, then MANAGE on its card. Here you see how many people you have, what they do and whether they have enough to eat.

<b>2. Send out the scouts.</b> On the star’s card tap SEND FLEET, leave one ship marked, then SEND and a neighbouring star. Send the other one the opposite way. A neighbour is some twenty years away, which is a minute on your clock.

<b>3. Give people work.</b> Farmers first, so that nobody starves, then workers: without them nothing gets built. The INDUSTRY button will place everyone for you, but leaves no scientists at first. Take a million or two from the workers and give them to science: without scientists there is never anything to research.

<b>4. Lay down the first building.</b> Open the BUILD tab. An AUTO FACTORY speeds up everything you build after it; if food is tight, start with FARMS.

<b>5. Settle a second world.</b> Wait for the scouts, compare the neighbours and send the coloniser where the system is richer. When it arrives, open the star’s card and tap COLONISE.

<b>6. Keep the scientists busy.</b> SCIENCE → PRACTICE, then pick a project. Leave the theory slider in the middle for now.

The years run by themselves. If you want to think, the round button at the bottom right pauses the game.`,
    },
    2: {
      title: 'THE GOAL',
      body: `
You lead one of eight powers, from a single colony to rule over the galaxy. What counts as victory is your choice before the game starts: see "PATHS TO VICTORY".

However it ends, the game keeps a <b>score</b>. It grows with everything you hold right now:
• 10 points for every million people;
• 15 for every building;
• 60 for every colony;
• half the price of every ship;
• 70 for every finished project;
• 45 for every theory level;
• 120 for every doctrine.

Lose a world and its points go with it. So the score shows not past glory but what your realm is worth today.

For scale: 8 colonies with 80 million people and 60 buildings make 2180 points, before fleet and science.

The result goes into the HALL OF FAME, even if you lost.`,
    },
    3: {
      title: 'WHAT IS ON SCREEN',
      body: `
<b>The top bar</b> is your whole realm in one line. Tap any figure and the panel behind it opens.
💰 — the treasury, with the year’s profit or loss beside it. It may go negative, but not for long: see "DEBT AND MUTINY".
🔬 — research points a year.
🪐 — colonies, and the share of income that governing them eats up.
🚀 — ships.
The face with a percentage is the morale of your realm. On the right stands the year, which is also the turn: the game starts in 2500.

<b>The tabs below</b>: MAP, COLONIES, FLEET, SHIPYARD, SCIENCE, DIPLOMACY. A tab is lit while its panel is open. A number on it counts what waits for you: a colony building nothing, a battered ship, scientists without a project, an offer from a rival.

<b>The ☰ menu</b> holds the rest: SCORE, TRADE, ECONOMY, EVENT LOG, SETTINGS, SAVE and this manual.`,
    },
    4: {
      title: 'THE GALAXY MAP',
      body: `
Drag the map to move it; pinch or use the wheel to zoom. Tap a star and its <b>system card</b> opens: class of the star, main world, wealth, owner, ships in orbit and ships on the way. The years go on while the card is open.

Orders start there too: MANAGE your colony, SEND FLEET for the ships in orbit, SEND A FLEET HERE from afar, COLONISE if your coloniser is waiting.

<b>Marks beside a star:</b>
• an emblem by the name — whose colony it is;
• a ship with a number — a fleet and its size;
• two satellites in orbit — the colony has defences;
• a steady gold ring — an artefact nobody has taken yet;
• a spinning gold ring — your coloniser awaits an order.

<b>The lines between stars are lanes.</b> Along a lane a ship gets there in one order, however long the way. Off the lanes it reaches only as far as its range; beyond that it needs a stop.

The minimap, ☰ → MAP, shows the whole galaxy at once.`,
    },
    5: {
      title: 'HOW TIME PASSES',
      body: `
The years run by themselves. The round button at the bottom right shows it with a ring: when the ring closes, a year has passed. Tap it and time stops; tap again and it goes on.

Beside it is the speed: ×1, ×1.5, ×2 and ×3. The game remembers your choice. While the fleet is on its way and there is nothing to order, feel free to take ×3: anything important will stop time anyway.

A year at ×1 takes 3 seconds, so 300 years of play are 15 minutes by the clock. In practice they fill an evening: you will spend longer thinking than waiting.

<b>Some pauses come by themselves</b>, while a panel, a news card or a full-screen battle is open. Think as long as you like.

In a year every colony eats, grows, works and pays its tax, ships move on, scientists earn points and your rivals make their moves. Then comes the <b>news card</b>, which waits until you close it. Everything that happened earlier is in ☰ → EVENT LOG.

On a computer there are keyboard shortcuts too: Space for the next year (during a battle it pauses the battle), P for pause, M for the map, C for colonies, F for the fleet, Y for the shipyard, R for science, plus and minus to zoom, Esc to close a panel. You can change them in SETTINGS → KEYS.

In multiplayer the server keeps the years, and a pause there is for everyone.`,
    },
    10: {
      title: 'GALACTIC EVENTS',
      body: `
From about year 60 of the game, things begin to happen in the galaxy that last for years. No more than 2 run at once. A badge in the corner of the map tells how long is left, and a dashed ring marks the stars concerned.

💥 <b>SUPERNOVA.</b> The star will blow up in 6–10 years. Everything left in orbit burns, the colony dies and the system stays poor for good. So move your ships <u>at once</u>; if they are still there, the game reminds you every 3 years. Evacuation happens by itself: your people move to your nearest worlds with room to spare. Only a STAR STABILISER finished before the blast can save the colony itself.

⚡ <b>ION STORM.</b> It creeps across the map for 12–22 years and wears down the hulls of ships parked under it every year. It won’t kill them, but don’t go into battle straight afterwards.

🚶 <b>REFUGEE WAVE.</b> People leave the most miserable world for its three nearest neighbours. The lilac ring shows where they come from, the green ones where they go. Guests take up room, and everyone beyond the cap eats more than the rest and spoils the mood, so housing built ahead of time pays off. When the wave ebbs, 45% go home, if home still stands under its old owner, 20% do not survive the journey, and the rest stay with you.`,
    },
    43: {
      title: 'PATHS TO VICTORY',
      body: `
How to win is settled before the game starts, and the path is the same for everyone. Your rivals know it and follow it too.

⚔ <b>CONQUEST.</b> Remain the only power. Long and bloody: peace here is just a breather.

🌐 <b>DOMINION.</b> Hold 75% of all colonies for 24 years running. The years only count once 55% of the stars are settled, so a quick dash through an empty galaxy won’t do. Once you have your share, get ready to defend it: everyone will come for you.

🔬 <b>KVARNIS.</b> Be the first to raise theory to level 56. Scientists alone are not enough: the power in the lead needs a fleet more than anyone.

💰 <b>HEGEMONY.</b> Be the first to reach 42 000 score points. Everything counts, so steady growth beats a single strong suit.

⏳ <b>CHRONOMETER.</b> The best score by the year 2800, 300 years after the start. A game for one evening; war pays here only if it is short.

🗿 <b>RELICS.</b> Own the worlds that hold more than 70% of the relics. Early on, scouts matter more than battleships, and a rival’s relic can be taken together with its world.

✦ <b>SUPREMACY.</b> In every mode you also win by holding 75% of the colonies with twice the score of the runner-up for 15 years running: such a game needs no playing out. The years count once the galaxy has at least 8 colonies.

<b>Which one first?</b> CHRONOMETER: it ends on time whatever happens and teaches a little of everything. Leave CONQUEST for later.

Defeat is the same everywhere: no colony left.`,
    },
    45: {
      title: 'TRADE',
      body: `
☰ → TRADE. Here you see how much metal, crystal and gas lies in the stores of your whole realm, and here you sell it or buy more from the FREE TRADERS.

<b>What you buy</b> goes to the colony that has least of it; <b>what you sell</b> is taken where there is most. Money changes hands at once, while the goods come by transport: it takes a few years, and you can see it on the map.

<b>Power sets the price.</b> The traders look at the share of settled systems held by you together with everyone you are at peace with. A lone power pays ₡14 a unit and gets ₡3 for its own. A bloc that holds the whole galaxy pays ₡10 and gets ₡5. So a peace treaty is also a discount.

<b>Prices come in waves</b> of up to 20%, with a full cycle of 22 years. ▲ means rising, ▼ falling. Don’t need the metal tomorrow? Wait for ▼.

<b>The trader’s stores have a bottom.</b> An empty one refills slowly, by a quarter in 8 years. And you can glut the market: sell at one go as much as the trader can hold, and the next unit fetches half the price. Sell little by little. And don’t try to live by resale: the traders always pay less than they charge.

If a yard is short of something, it is brought from your other colonies and the rest is bought automatically. You see the cost of that before you order the ship.`,
    },
    46: {
      title: 'DIPLOMACY',
      body: `
With every power you are either at 🕊 peace or at ⚔ war. There is no neutrality.

<b>First you have to meet.</b> Until your ships or colonies have seen strangers, there is nobody to talk to. At first contact the game asks how to begin: with a treaty or with war.

<b>Peace comes in two kinds.</b> Plain peace holds until somebody attacks. A <b>treaty</b> is your word, and breaking it is dear. Morale in each of your colonies falls by 8, and rivals trust you less: every breach takes 25% off their usual readiness for peace, until only 25% of it is left. Trust does not come back before the game ends; the DIPLOMACY panel shows how many treaties you have broken and how much of it is left. You can’t form an alliance against a third power: a treaty only promises not to attack.

<b>War is declared, not proposed.</b> Peace has to be asked for. The weaker your enemy is beside you, the sooner it agrees; if it refuses, you can talk again in 5–20 years.

<b>Your rivals</b> weigh up every few years whom they could beat. A neighbour without a fleet whets the appetite; a neighbour with one earns respect. Strength is everything you have: ships, people and buildings. A signed treaty holds them back far better than plain peace.

<b>You too are offered peace, and sometimes told to pay tribute.</b> A number lights up on the DIPLOMACY tab, and you have 10 years to answer. Ignore an offer of peace and it is withdrawn. Ignore a demand for tribute and that is a refusal, and refusing tribute means war. They ask for more as the years go by: ₡140 in year 100 of the game. But a tribute paid buys you a treaty. While nobody awaits an answer, the number on the tab counts your wars.

There is no talking to pirates or the swarm: with them it is always war.`,
    },
  },
};
