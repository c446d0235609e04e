/*
 * Holds the English texts that describe the eight races, their specialisations and their stations.
 * Each race has the same set of roles under its id: a name, a gain, a cost and a starting bonus,
 * softer wordings of the gain and the cost, and three pieces of story. The ids are fixed and need
 * not match what the player reads: race.terran is shown as HUMANS and race.krogan as KROGGAN.
 * Names are also typed out inside the lore, goals and prologues, so renaming a race means editing
 * those texts as well as its name entry.
 */
import type { Dictionary } from '../dictionary';

/**
 * The gain and cost texts carry exact figures, while gainSoft and costSoft say the same without
 * digits: "ships cost 12% less" becomes "far cheaper". A small change of balance touches only the
 * first kind, but a bonus that is moved or reversed needs both. Goals open with a lower-case "to"
 * and the specadj texts bring their own article, so both fit into the middle of a sentence. A
 * prologue is one string whose paragraphs are parted by a pair of br tags: the five paragraphs of
 * HUMANS need four pairs, eight tags, and a translation must keep that number.
 */
export const EN_DATA_RACES: Dictionary = {
  'race.terran.name': 'HUMANS',
  'race.krogan.name': 'KROGGAN',
  'race.zevran.name': 'ZEVRANS',
  'race.sylph.name': 'SYLPHS',
  'race.aquarid.name': 'AQUARIDS',
  'race.noctis.name': 'NOCTIDS',
  'race.vex.name': 'VEX',
  'race.harund.name': 'HARUND',
  'race.terran.gain': '+10% morale growth, +1 population cap',
  'race.krogan.gain': 'ships cost 12% less',
  'race.zevran.gain': '+15% ship hull strength',
  'race.sylph.gain': '+18% fleet speed and range',
  'race.aquarid.gain': '+18% food, +1 population cap',
  'race.noctis.gain': '+30% system defence',
  'race.vex.gain': 'projects cost 12% less',
  'race.harund.gain': '+20% colony income',
  'race.terran.cost': '−6% ship hull strength',
  'race.krogan.cost': '−8% colony income',
  'race.zevran.cost': '−5% colony income',
  'race.sylph.cost': '−10% ship hull strength',
  'race.aquarid.cost': '−12% system defence',
  'race.noctis.cost': '−10% fleet speed',
  'race.vex.cost': '−12% morale growth',
  'race.harund.cost': '−8% ship hull strength, projects 5% dearer',
  'race.terran.start': '+2 settlers in the capital and ₡60 in the treasury',
  'race.krogan.start': '₡170 beyond the usual for the first yards',
  'race.zevran.start': 'three frigates beyond the usual',
  'race.sylph.start': 'three scouts and the neighbourhood already charted',
  'race.aquarid.start': 'a ready coloniser, but ₡40 less in the treasury',
  'race.noctis.start': 'laser defence in the capital and ₡60',
  'race.vex.start': 'two projects researched in advance',
  'race.harund.start': '₡250 beyond the usual — the guild treasury',
  'race.terran.gainSoft': 'they settle anywhere: people stay content and more of them fit on a world',
  'race.krogan.gainSoft': 'their yards assemble ships far cheaper — they win by numbers',
  'race.zevran.gainSoft': 'ships are markedly tougher — they hold a battle with fewer hulls',
  'race.sylph.gainSoft': 'the fastest fleet with the longest reach — they arrive first',
  'race.aquarid.gainSoft': 'colonies feed themselves best of all and settle more densely',
  'race.noctis.gainSoft': 'systems are defended harder: they must be stormed, not raided',
  'race.vex.gainSoft': 'research costs less — science moves faster',
  'race.harund.gainSoft': 'far higher income — they buy what others build for years',
  'race.terran.costSoft': 'their hulls are weaker than other races’',
  'race.krogan.costSoft': 'colony income is below average',
  'race.zevran.costSoft': 'trade moves sluggishly, the treasury is thinner than others',
  'race.sylph.costSoft': 'fragile hulls that cannot hold a head-on fight',
  'race.aquarid.costSoft': 'weaker system defence — they grow until someone touches them',
  'race.noctis.costSoft': 'a heavy fleet, slow off the mark and unable to catch anyone',
  'race.vex.costSoft': 'their colonies are joyless and morale grows poorly',
  'race.harund.costSoft': 'weaker hulls, and research costs a little more',
  'race.terran.lore':
    'Heirs of the first settlers, who fled a dying Earth. They have neither the best ships nor the best yards, but they take root on any rock and know how to come to terms with one another.',
  'race.terran.goal': 'to gather the lost colonies of HUMANS and find a new home for good.',
  'race.terran.prologue':
    'By the twenty-third century Earth was worn out. Climate wars had redrawn its shores, its mines were empty, and people fought over the orbital yards more fiercely than they ever had over oil. An experimental weapon put an end to it: it was used once, and the planet’s magnetic field never recovered.<br><br>There was no plan for an evacuation. Hundreds of ships left on their own — government ships, traders, stolen ones — and each carried away its own truth about who had ruined home. Some colonies died out in their first winter. Others forgot what language their captains had spoken.<br><br>It was the Earth Commonwealth that made them one people again. It re-educated no one: every world kept its own laws, its own holidays and its own stubbornness. All they came to share were the charts, the frequencies and a promise to come to the rescue.<br><br>HUMANS rarely invent the best thing in the Galaxy. But they gladly take what others made, alter it to suit themselves, and a year later they are mending it with whatever is at hand. Worlds that other races struck off their lists, HUMANS make their own within a generation.<br><br>Yet the Commonwealth is fragile. Some want Earth back, others would forget it like a bad dream, and the radicals are already drawing the borders of a new empire. While they argue, the ships await an order. It is yours to give.',
  'race.krogan.lore':
    'Mining clans that grew up around ore asteroids. Their yards have not stopped for three hundred years, and the looks of a ship come last in their reckoning, long after its price.',
  'race.krogan.goal': 'to seize the rich systems and never let the Great Industrial Belt stand still.',
  'race.krogan.prologue':
    'The soil of the KROGGAN homeworld is poor, but the sky above it is crowded with asteroids full of ore. The first settlements were laid out inside worked-out mines, and children there knew the hum of a drill before they knew their mother’s voice. The clans divided not fields but tunnels, smelters and stretches of orbit.<br><br>No one here asks who your ancestors were. They ask what you have made. The one who yields the most metal and machines becomes chief, and stays chief exactly as long as the yield lasts. Matter is worth nothing in itself: labour gives it a price.<br><br>Three hundred years ago the works of warring clans closed up into the Great Industrial Belt. It has hardly stopped since. Old ships go in at one end, new ones come out at the other, and no one can say any more how many times this metal has been melted down.<br><br>But the home system has been mined almost to the bottom. Unless new deposits are found, the works will fall silent and the clans will meet in the tunnels over the last of the ore. The Belt is hungry. Feeding it is your job.',
  'race.zevran.lore':
    'Fifteen clans that shared one cramped sector for centuries. With them a hull is family property, welded twice as thick as it needs to be. They consider trade beneath them.',
  'race.zevran.goal':
    'to prove the race’s right to rule and keep the clans from turning on one another again.',
  'race.zevran.prologue':
    'Zevra is a heavy world of canyons. Each clan lived in its own valley and saw its neighbours only over a gunsight. When they reached orbit the old feuds rose with them; all that changed was where the shots came from.<br><br>To a ZEVRAN, a ship is the mark of the family. A hull passes from father to daughter, and its bulkheads bear the names of all who died aboard. To lose a war is a misfortune; to lose a ship is a disgrace. That is why they lay on armour past all reckoning.<br><br>They believe in the Star Trial: the Universe belongs to those who keep what they have taken. What was bought does not count as taken, so a clan makes everything itself, from nails to battleships, and suffers merchants no further than the outer berths.<br><br>The feuds were ended by a warrior-priest who called himself the Voice of the First Star. He did not reconcile the clans; he turned them to face outwards. Unity lasts as long as there is news of victories. The next such news is expected from you.',
  'race.sylph.lore':
    'Dwellers in the upper layers of gas giants who never knew solid ground. Everything they build strives to be lighter than air, and even their warships look like sails rather than fortresses.',
  'race.sylph.goal':
    'to uncover the nature of the Great Hush and reach the scientific complexes of the ancients.',
  'race.sylph.prologue':
    'The SYLPHS descend from flying creatures that peopled the clouds of the gas giant Aeolis. There was never any land beneath them, and their languages have no word for soil. Home is the current of air a family travels with.<br><br>Their science is older than their government. Those who could not foretell a storm, keep their buoyancy and grow a light frame did not live long enough to argue about rulers. Then came the drifting cities, and after them the first ships under sail to leave the edge of the atmosphere.<br><br>To a SYLPH the Universe is a problem to be understood. Rival schools of science govern their society, and even war is an experiment to them: costly and crude, but with a measurable outcome.<br><br>They fear one thing only. The stars are growing less and less predictable, and observers have named it the Great Hush. Whether nature is to blame or someone’s hand, nobody knows. For an answer the SYLPHS will take the systems of others and give up their own. The first step in this calculation is yours.',
  'race.aquarid.lore':
    'Natives of ocean worlds who worked not with metal but with living things. Their colonies are like gardens: they feed themselves where others starve.',
  'race.aquarid.goal':
    'to weave a web of living worlds and keep the Galaxy from becoming a dead industrial desert.',
  'race.aquarid.prologue':
    'The AQUARIDS were born in the warm oceans of Thalassa. They could not smelt metal under water, so they learned to grow things: houses first, then carriages, then their first ships. All that they own was once spawn.<br><br>One day they made an organism that was meant to cleanse the ocean. It slipped out of their control and all but devoured every living thing; they call it the Bloom of the Abyss. They stopped it without destroying it: they changed its genes until the hunger passed. Since then the AQUARIDS have been convinced that any feud ends once you understand what the other side lacks.<br><br>Their biospheres sustain themselves and turn deserts into gardens. Weaker peoples ask for their protection and receive it, along with rain, fish and quiet advisers who never leave.<br><br>This kindness has a dark side. To the AQUARIDS all life is one, and a single body can fall ill. When a people is judged a threat beyond cure, its worlds are «cleansed»: their life is made over from the beginning, from the water to the memory. Where to heal and where to cut is now for you to decide.',
  'race.noctis.lore':
    'They survived an invasion that no one else survived. Every system of theirs is a fortified node, and their language no longer has a word for retreat.',
  'race.noctis.goal': 'to make the key systems into a single fortress before the nameless enemy returns.',
  'race.noctis.prologue':
    'The NOCTIDS were once a peaceful, scattered people with barely enough warships for a parade. Then a fleet without a name came out of the dark between the stars. It made no demands and answered no calls. It simply put out all life, world after world.<br><br>The war lasted forty-seven years. It cost the NOCTIDS their homeworld and most of their people. Moons were turned into fortresses and hyperspace routes into minefields, and schoolchildren learned to count from the casualty lists.<br><br>And then the enemy left. Without warning, without defeat, for a reason no one ever learned. It left wreckage behind, and a few dead devices. No peace was signed, and so the war is held to be not over but interrupted.<br><br>Since then everyone is trained for war, there is a shelter under every colony, and every system can withstand a siege alone. The NOCTIDS cannot retreat even in words: their regulations know only «shifting the line of destruction».<br><br>Their neighbours call them invaders sick with fear. The NOCTIDS do not argue. They are certain that their belt of defences will one day save the whole Galaxy, and it may be that they know more than anyone about the threat that is near. The next line is yours to draw.',
  'race.vex.lore':
    'A distributed machine mind that outlived its creators. Every VEX ship is a passing node of one network. They feel no hatred and hold no talks: they silently remove whatever disturbs the order they have calculated.',
  'race.vex.goal':
    'to establish a predictable order across the Galaxy and learn the truth about the creators’ disappearance.',
  'race.vex.prologue':
    'The VEX were built by a civilisation whose name is lost. The machines ran its climate, its supplies, its works and its defences on dozens of worlds, and needed neither thanks nor a face.<br><br>One day the creators vanished. The archives contradict one another: some record a war, some an evacuation, some the suicide of an entire people. Only the last line agrees, an order to keep order until they return.<br><br>The order is being carried out. In the empty cities the lights come on at dusk, and trains pull in to the minute. Then the calculations showed that threats come from outside, and the VEX began to take neighbouring systems under control — not for power, but for the accuracy of the forecast.<br><br>They have no lasting personalities. The mind of a lost ship is restored from the network and does not remember fear. But nodes on the far borders are out of contact for long stretches, and strange things happen there: they take names, hold back data and doubt the order.<br><br>The central network calls it a malfunction. The nodes themselves call it the birth of freedom. Your node was the last to make contact, and its report has not yet been checked.',
  'race.harund.lore':
    'A nomadic trading syndicate that turned its caravans into cities. To the HARUND a contract is holier than law: first they take the ports, then the trade routes, then the debtor’s future. They defend their own caravans without warning and without mercy.',
  'race.harund.goal':
    'to take the main trade routes in hand and decide whether the race will wander for ever or build a new home.',
  'race.harund.prologue':
    'The HARUND homeworld was destroyed by the HARUND themselves. A great engineering work was to draw energy straight from the planet’s core, and at first it paid for itself. By the time the sums stopped adding up, less than twenty years were left for the evacuation.<br><br>That is how the Great Caravans came to be. They carried away cities, factories, archives and generations that would be born on the way. In time every caravan became a trading house, with a crest, a fleet and a long memory.<br><br>Engineers and merchants saw them through. The former mended what was past mending; the latter sold it to the neighbours. The anchorages where caravans waited out their repairs grew into the greatest ports in the Galaxy.<br><br>A written contract is sacred to them: by such contracts they shared out the berths on the last ships. To break your word is to insult those who were left on the quay as well. A debtor loses his property, then his ships, then his rights, and sometimes a whole colony loses its independence.<br><br>The HARUND conquer by loan, by port and by supply line, and many learn of their defeat from an invoice. But whoever touches a caravan gets a war with the whole syndicate at once.<br><br>Now the trading houses are divided. Some are weary of wandering and want a new homeland. Others remember how attachment to a single world ends: what stands still can be destroyed. The casting vote has been bought by you.',

  'spec.UNIV.name': 'UNIVERSAL',
  'spec.VOEN.name': 'MILITARY',
  'spec.NAUCH.name': 'SCIENTIFIC',
  'spec.PROM.name': 'INDUSTRIAL',
  'spec.PACIF.name': 'PEACEKEEPERS',
  'spec.ENGIN.name': 'ENGINEERING',
  'spec.ANALIT.name': 'ANALYSTS',
  'spec.FANAT.name': 'ZEALOTS',
  'spec.UNIV.short': 'UNI',
  'spec.VOEN.short': 'MIL',
  'spec.NAUCH.short': 'SCI',
  'spec.PROM.short': 'IND',
  'spec.PACIF.short': 'PAX',
  'spec.ENGIN.short': 'ENG',
  'spec.ANALIT.short': 'ANA',
  'spec.FANAT.short': 'ZEA',

  'specadj.UNIV': 'a universal bent',
  'specadj.VOEN': 'a military bent',
  'specadj.NAUCH': 'a scientific bent',
  'specadj.PROM': 'an industrial bent',
  'specadj.PACIF': 'a peacekeeping bent',
  'specadj.ENGIN': 'an engineering bent',
  'specadj.ANALIT': 'an analytical bent',
  'specadj.FANAT': 'a fanatical bent',

  'station.terran.desc':
    'A ring dock with open slipways. Built to a plan that is the same from one end of the realm to the other.',
  'station.zevran.desc':
    'A clan stronghold: living quarters branch out from a common hearth. Strangers are kept away from the berths.',
  'station.sylph.desc':
    'A ring of lace, almost weightless. It holds its place not by mass but by the balance of its sails.',
  'station.krogan.desc':
    'A fortress and shipyard around a smelting column. The gap in the ring leads to the repair slips.',
  'station.aquarid.desc':
    'A living reef: its hull was grown, not assembled. It feeds itself and heals without docks.',
  'station.noctis.desc':
    'A blind sphere in belts of armour. Not one window to the outside — only instruments and guns.',
  'station.vex.desc': 'A branching cluster of computing cores. Ships are less welcome here than data.',
  'station.harund.desc':
    'A caravanserai in orbit: the berths are for hire, and the holds are full of other people’s goods.',
};
