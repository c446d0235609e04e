/*
 * Answers a search in the manual with one boolean per page, in the order of the pages given. Page
 * texts and query both pass through searchable, so that they are compared in the same form.
 * Nothing is kept between calls: the table of other words is parsed anew for each word of a query
 * that has no exact match.
 */
import type { LangCode } from './dictionary';
import { searchable } from './searchable';

/** How players call a thing (beginnings of words are enough), and the word under which the manual tells of it. */
const OTHER_WORDS: Readonly<Record<LangCode, string>> = {
  ru: `выигр: победа; проигр: поражение; поселен: колонизатор; счасть: мораль; настроен: мораль; восстан: бунт;
    ускор: достроить; проект: чертеж; конструктор: чертеж; дизайн: чертеж; чини: ремонт; почин: ремонт; отступ: отступить;
    ресурс: сырье; буря: шторм; исследова: разработк; технолог: разработк; администрац: управление;
    коррупц: управление; открыть: открыты; язык: интерфейс; новост: вести; уведомлен: вести; сообщен: вести; жил: дома;
    безработн: без дела; обучен: с чего начать; помощь: с чего начать; налет: набег`,
  en: `happ: morale; mood: morale; rebel: riot; revolt: riot; uprising: riot; starv: famine; rush: finish now; hurry: finish now;
    design: blueprint; refit: upgrade; retrofit: upgrade; hyperlane: lane; scrap: sell; disband: sell; explor: scout; spy: scout;
    tech: project; hotkey: shortcut; keybind: shortcut; maintenance: upkeep; corruption: administration; bureaucracy: administration;
    unlock: earned; invade: capture; invasion: capture; troops: landing troops; platform: batteries; turret: batteries;
    language: interface; delete: abandon; warehouse: depot; notification: news; message: news; autosave: saved by itself; export: save to a file;
    backup: save to a file; tutorial: where to begin; help: where to begin; guide: where to begin; auto: by themselves`,
  uk: `вигра: перемога; програ: поразка; поселен: колонізатор; щаст: мораль; настр: мораль; повстан: бунт;
    прискор: добудувати; проєкт: креслення; проект: креслення; конструктор: креслення; дизайн: креслення; полагод: ремонт;
    лагод: ремонт; паливо: пальне; ресурс: сировин; буря: шторм; дослід: розробк; технолог: розробк; науков: вчен;
    адміністрац: керування; управл: керування; корупц: керування; відкрити: відкрит; мова: інтерфейс;
    новин: віст; сповіщен: віст; повідомлен: віст; житл: будинк; безробіт: без діла; навчан: з чого почати;
    допомог: з чого почати; наліт: наскок; набіг: наскок; напад: наскок; мінімап: мінікарт; харч: їжа; зростан: ріст`,
};

/**
 * Which pages answer what a player typed. The text as it stands comes first. If no page has it, its words are looked
 * for one by one, without their endings and under the manual's own names; the pages with most of them answer best.
 */
export function pagesFound(pages: readonly string[], query: string, language: LangCode): boolean[] {
  const texts = pages.map(searchable);
  const wanted = searchable(query.trim());
  // Every string includes the empty one, so a query with nothing left in it matches all pages
  // here.
  const exact = texts.map((text) => text.includes(wanted));
  if (exact.includes(true)) return exact;
  // Splitting at everything but letters, digits and apostrophes keeps a word like п'ять whole. It
  // also removes the characters with a meaning in a pattern, which matters because the words enter
  // the RegExp unescaped. Words of one or two characters would match too many pages.
  const words = wanted.split(/[^\p{L}\p{N}']+/u).filter((word) => word.length > 2);
  const patterns = words.map((word) => anyBeginning(waysToSay(word, language)));
  // A page scores one point for each typed word it has, however often the word occurs.
  const scores = texts.map((text) => patterns.filter((pattern) => pattern.test(text)).length);
  const best = Math.max(...scores);
  // Scores of 2, 1 and 2 select the first and third page. Without a single hit, or with no words
  // left, best is 0 and no page is selected.
  return scores.map((score) => best > 0 && score === best);
}

function waysToSay(word: string, language: LangCode): string[] {
  const others = OTHER_WORDS[language].split(';').map((pair) => pair.trim().split(': '));
  // Only the manual's word passes through searchable. The typed beginning is compared as it stands
  // in the table, so it must be written there in the form that searchable gives.
  const ours = others.filter(([typed]) => word.startsWith(typed)).map(([, name]) => searchable(name));
  // Keeps about 70% of the word but at least four letters: 'rebellion' has nine, so 'rebelli'
  // remains, and 'riot' joins it from the table. A word of three letters stays whole.
  return [word.slice(0, Math.max(4, Math.ceil(word.length * 0.7))), ...ours];
}

/**
 * The lookbehind demands the start of a word, so 'riot' is found in 'riots' but not in 'chariot'.
 * \b would not do, as it does not count Cyrillic letters as parts of a word.
 */
const anyBeginning = (words: readonly string[]) => new RegExp(`(?<![\\p{L}])(?:${words.join('|')})`, 'u');
