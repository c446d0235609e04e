/*
 * Translates what a player reads while setting up a new game: race, path, rivals, difficulty and
 * galaxy size, with a few lines on administration costs. The Russian phrase itself is the key, so
 * no separate key name links the two languages. The table is spread first into LANG_EN_PHRASES,
 * where a phrase that also stands in a later part takes that part's wording. phraseDictionary
 * hands out the merged result while the language is English; for Russian it returns undefined,
 * because the phrases are already in that language.
 */
import type { Dictionary } from '../dictionary';

/**
 * A key has to equal the Russian phrase character for character, including the typographic minus
 * in '▼ −15% к науке'; with a plain hyphen it would be another key. The same holds for percentages
 * written out in a key. Each value has as many # marks as its key, in the same order of meaning:
 * the line on weaker rivals gives economy, battle, then years in both languages, and in '# STARS ·
 * #×#' the star count still comes first. The even-footing sentence stands under two keys, one with
 * # and one with 85, so a new wording belongs in both.
 */
export const EN_PHRASES_SETUP: Dictionary = {
  'Равные условия. Боты не трогают вас первые # лет.':
    'Even footing. Rivals leave you alone for the first # years.',
  'Экспансия началась. Перед вами звёздная карта галактики.':
    'The expansion begins. Before you lies the star chart of the galaxy.',
  'НОВАЯ ИГРА': 'NEW GAME',
  'Быстрый выбор': 'Quick choice',
  '⚔ ДУЭЛЬ': '⚔ DUEL',
  '🔥 ХАОС': '🔥 CHAOS',
  Раса: 'Race',
  ИЗМЕНИТЬ: 'RENAME',
  ГОТОВО: 'DONE',
  'Основание расы': 'Founding of the race',
  'Раса задаёт врождённую черту, направление — уклон державы. Каждой расе свойственны не все пути.':
    'The race sets the innate trait, the path sets the leaning of the power. Not every road suits every race.',
  Соперники: 'Rivals',
  'Путь к победе': 'Path to victory',
  ЛЁГКАЯ: 'EASY',
  СРЕДНЯЯ: 'MEDIUM',
  СЛОЖНАЯ: 'HARD',
  'НАЧАТЬ ЭКСПАНСИЮ': 'BEGIN THE EXPANSION',
  Назад: 'Back',
  '🌱 МОЖНО РАЗВИВАТЬСЯ СПОКОЙНО': '🌱 ROOM TO GROW IN PEACE',
  '⚔ РАВНАЯ БОРЬБА': '⚔ AN EVEN FIGHT',
  '🔥 ВЫЖИВАНИЕ': '🔥 SURVIVAL',
  '▲ +25% к производству': '▲ +25% production',
  '▲ +15% к бою': '▲ +15% combat',
  '▲ +45% к боевой мощи': '▲ +45% combat',
  '▼ −15% к науке': '▼ −15% science',
  '▼ −15% к бою': '▼ −15% combat',
  '▼ −30% к науке': '▼ −30% science',
  '▼ −30% к производству': '▼ −30% production',
  '▼ −25% к производству': '▼ −25% production',
  '▼ −25% к науке': '▼ −25% science',
  'Соперники слабее в экономике на #% и в бою на #%, нападают редко. Не трогают вас первые # лет.':
    'Rivals are #% weaker in the economy and #% weaker in battle, and rarely attack. They leave you alone for the first # years.',
  'Экономика соперников +#%, корабли сильнее на четверть, агрессия почти вдвое. Фора всего # лет.':
    'Rival economies +#%, their ships a quarter stronger, aggression nearly doubled. A head start of only # years.',
  '⚡ БЫСТРАЯ ПАРТИЯ': '⚡ QUICK GAME',
  '🌌 ДОЛГАЯ КАМПАНИЯ': '🌌 LONG CAMPAIGN',
  'Задаёт размер галактики, число соперников и сложность одним нажатием.':
    'Sets galaxy size, number of rivals and difficulty in one tap.',
  'Направление развития': 'Path of development',
  'Размер галактики': 'Galaxy size',
  'Сложность (сила и агрессивность ИИ)': 'Difficulty (AI strength and aggression)',
  'Классический размер — место для роста есть, но не бесконечное.':
    'The classic size: room to grow, but not without end.',
  'Равные условия. Боты не трогают вас первые 85 лет.':
    'Even footing. Rivals leave you alone for the first 85 years.',
  'Направления, доступные расе:': 'Paths open to this race:',
  'не свойственно этой расе': 'not natural to this race',
  КРОШЕЧНАЯ: 'TINY',
  МАЛАЯ: 'SMALL',
  БОЛЬШАЯ: 'LARGE',
  ОГРОМНАЯ: 'HUGE',
  'Всё под боком: первая встреча с соседом — почти сразу, партия короткая и злая.':
    'Everything is close at hand: you meet a neighbour almost at once, and the game is short and fierce.',
  'Тесная галактика: соседи рядом, столкновения начинаются рано.':
    'A cramped galaxy: neighbours are near, and clashes begin early.',
  'Простор для расселения; партия идёт дольше, встречи позже.':
    'Room to spread out; the game runs longer and meetings come later.',
  'Огромная карта: долгая партия, много лет спокойного роста и дальние перелёты.':
    'A vast map: a long game, many years of peaceful growth and distant journeys.',
  'ЗВЁЗД: # · #×#': '# STARS · #×#',
  'упр. #%': 'adm. #%',
  'Колоний: #. Управление державой съедает #% дохода (₡# в год).':
    'Colonies: #. Administration eats #% of the income (₡# a year).',
  'Колоний: #. Одна колония управляется даром.': 'Colonies: #. A single colony is run for free.',
};
