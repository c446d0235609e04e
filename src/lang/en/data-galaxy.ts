/*
 * Holds the English texts for galactic events, anomalies, character traits, relations, victory
 * paths, branches of science and the introduction. It is a constant table with no logic: a text is
 * reached by its dotted key, in which the first segment is the group, the middle one the item and
 * the last one the role, such as name or desc. The introduction is the exception, with just a
 * group and a paragraph number. The key is the contract and the wording is free, so a title may
 * change without touching the code that asks for it.
 */
import type { Dictionary } from '../dictionary';

/**
 * Figures are plain words here and do not follow the rules of the game. A victory path states its
 * goal in short and again in desc, often once in digits and once in words: "level 56" and "the
 * fifty-sixth level", "42 000" and "forty-two thousand". The manual page on paths to victory
 * repeats them, so a changed goal means editing each place. Keys do not always echo the titles:
 * DERELICT SHIP is anom.hulk, while anom.derelict is EMPTY SARCOPHAGUS. In the techcat fmt texts
 * {n} stands for a number and must keep its name; with 12 it reads "+12% to food".
 */
export const EN_DATA_GALAXY: Dictionary = {
  'gev.supernova.name': 'SUPERNOVA',
  'gev.ionstorm.name': 'ION STORM',
  'gev.refugees.name': 'REFUGEE WAVE',
  'gev.supernova.warn': 'The star is unstable — detonation is inevitable',
  'gev.ionstorm.warn': 'A front of charged plasma has swept the sector',

  'anom.hulk.name': 'DERELICT SHIP',
  'anom.archive.name': 'STATION WRECKAGE',
  'anom.signal.name': 'PRECURSOR SIGNAL',
  'anom.cache.name': 'SMUGGLERS’ CACHE',
  'anom.derelict.name': 'EMPTY SARCOPHAGUS',
  'anom.storm.name': 'ION STORM',
  'anom.hulk.text':
    'A drifting hull of alien make. The engines were brought back to life, and the ship has joined your fleet.',
  'anom.archive.text':
    'Calculations survived in the intact memory banks. Scientists worked through them in a matter of years.',
  'anom.signal.text':
    'A transmission on an unknown frequency turned out to be a finished technology — the whole project is yours.',
  'anom.cache.text': 'The hoard of a gang long dead. Everything in it went to the treasury.',
  'anom.derelict.text': 'A defence system woke up inside. The scouting ship was destroyed with all hands.',
  'anom.storm.text': 'Discharges burned out part of the systems. The ship survived, but it is badly damaged.',

  'atrait.gunner.name': 'Crack shot',
  'atrait.shield.name': 'Tenacious',
  'atrait.runner.name': 'Daredevil',
  'atrait.thrifty.name': 'Thrifty',
  'atrait.veteran.name': 'Veteran',
  'atrait.gunner.desc': '+15% ship attack',
  'atrait.shield.desc': '+20% hull strength',
  'atrait.runner.desc': '+20% speed',
  'atrait.thrifty.desc': 'half the upkeep',
  'atrait.veteran.desc': '+10% attack and hull',

  'rel.war.name': 'WAR',
  'rel.peace.name': 'PEACE',

  'vic.conquest.name': 'CONQUEST',
  'vic.domination.name': 'DOMINION',
  'vic.science.name': 'KVARNIS',
  'vic.economy.name': 'HEGEMONY',
  'vic.timed.name': 'CHRONOMETER',
  'vic.relics.name': 'RELICS',
  'vic.conquest.short': 'Remain the only power',
  'vic.domination.short': 'Hold 75% of the worlds of the settled galaxy',
  'vic.science.short': 'Raise theory to level 56',
  'vic.economy.short': 'Reach 42 000 score points',
  'vic.timed.short': 'Score the most points by the year 2800',
  'vic.relics.short': 'Gather seven tenths of the galaxy’s relics',
  'vic.conquest.desc': 'The classic: the game goes on until one race is left in the galaxy. Long and bloody.',
  'vic.domination.desc':
    'Hold three quarters of all colonies for twenty-four years running and you win — but only once the galaxy has been settled. While barely a third of the systems are inhabited, there is nothing to dominate.',
  'vic.science.desc':
    'A race of minds: whoever first brings fundamental science to the fifty-sixth level decides the future of the galaxy. That is almost the top of the tree, a road centuries long. You still need a fleet: they will try to stop you.',
  'vic.economy.desc':
    'What counts is how far your realm has come as a whole: population, construction, fleet, science and doctrines. The first to gather forty-two thousand points wins. That takes a power at its full height, not an early sprint.',
  'vic.timed.desc':
    'A game against the clock: exactly three hundred years on, in 2800, the count is taken and the highest score wins. A short road for a single evening: every world, ship and discovery matters.',
  'vic.relics.desc':
    'A race of scouts: relics of the ancients lie hidden in some systems, and a relic belongs to whoever owns the world — settle it first or take it by force. The power that gathers seven tenths of the galaxy’s relics wins.',

  'techcat.phys.name': 'PHYSICS',
  'techcat.phys.label': 'Fleet speed and range',
  'techcat.phys.fmt': '+{n}% to ship speed and range',
  'techcat.chem.name': 'CHEMISTRY',
  'techcat.chem.label': 'Colony production',
  'techcat.chem.fmt': '+{n}% to production',
  'techcat.comp.name': 'COMPUTERS',
  'techcat.comp.label': 'Scientist output',
  'techcat.comp.fmt': '+{n}% to science',
  'techcat.bio.name': 'BIOLOGY',
  'techcat.bio.label': 'Food and growth',
  'techcat.bio.fmt': '+{n}% to food',
  'techcat.soc.name': 'SOCIOLOGY',
  'techcat.soc.label': 'Income and morale',
  'techcat.soc.fmt': '+{n}% to income, morale grows faster',

  'intro.p1':
    'People once believed that the Galaxy had room for everyone. By the year 2500 no one does: the old hyperspace routes are snapping one by one, habitable worlds are rare and dear, and in empty systems explorers find the ruins of a civilisation older than any race alive.',
  'intro.p2':
    'Where the ancients went is still disputed. Some speak of a catastrophe, others of a people that destroyed itself. Only the VEX are certain: the ancients did not perish. They fled the Galaxy from something that will come back.',
  'intro.p3':
    'The truth is still hidden among the stars. But whoever unites them first may live to see the other side of the age that is coming.',
};
