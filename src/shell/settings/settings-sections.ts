/** What each section of the settings page offers on this device. */

import {
  type DeviceClass,
  естьВибрация,
  естьКлавиатура,
  естьМышь,
  устройствоСейчас,
} from '../../client/device';
import { neighbours } from '../../client/rooms';
import { detectLang, html, LANGS, type LangCode, type Markup, msg, t } from '../../lang';
import { GFX_PRESETS, type KeyAction, type PresetName, type Settings, settings } from '../../rules/state';
import { ждёмКлавишу, имяКлавиши } from '../keyboard';
import { видПоказаБоя } from '../party/battle-queue';
import { применитьУстройство } from './apply-settings';
import {
  type ControlGroup,
  type NumberField,
  qualityChoices,
  type SegmentControl,
  type SliderControl,
  type SwitchControl,
} from './settings-controls';
import { changeLanguage, toggleFullscreen } from './settings-effects';

/**
 * Five of these ids are in the list on every device. 'keys' and 'kabinet' join it only when
 * settingsSections finds a keyboard or a kabinet neighbour.
 */
export type SectionId = 'graphics' | 'image' | 'ui' | 'sound' | 'game' | 'keys' | 'kabinet';

/**
 * Label and hint are finished text in the language of the moment when the list was built. After a
 * change of language the list has to be built again.
 */
export interface SettingsSection {
  readonly id: SectionId;
  readonly label: string;
  readonly hint: string;
  readonly icon: string;
  /**
   * A function rather than a ready list: the controls copy values out of the settings while they
   * are built, so each call gives fresh ones and an older result keeps the old values.
   */
  readonly groups: () => readonly ControlGroup[];
}

/**
 * The order here is the order of the rows on the page. An action added here also needs a
 * `key.<action>` text, since keysMarkup builds the label key from the name.
 */
const KEY_ROWS: readonly KeyAction[] = [
  'endTurn',
  'pause',
  'map',
  'colonies',
  'fleet',
  'yard',
  'science',
  'zoomIn',
  'zoomOut',
  'menu',
];
/**
 * Milliseconds, the unit that navigator.vibrate takes.
 */
const VIBRATION_SAMPLE = 15;

/**
 * Builds the list in page order. The groups themselves are not built here: only the functions that
 * make them are handed over, so calling this reads no graphics or sound values.
 */
export function settingsSections(): readonly SettingsSection[] {
  // section() would take 'set.image.sub' for everyone. Without a mouse five of the image controls
  // are hidden, so the hint is replaced by one written for touch.
  const imageHint = естьМышь() ? 'set.image.sub' : 'set.image.subTouch';
  const sections: SettingsSection[] = [
    section('graphics', 'set.graphics', '✦', graphicsGroups),
    { ...section('image', 'set.image', '☀', imageGroups), hint: t(imageHint) },
    section('ui', 'set.ui', '🌐', interfaceGroups),
    section('sound', 'set.sound', '🔊', soundGroups),
    section('game', 'set.game', '⚙', gameGroups),
  ];
  // There are no control groups here, because a key row is neither a switch, a slider nor a
  // segment. keysMarkup draws the rows instead.
  if (естьКлавиатура()) sections.push(section('keys', 'set.keys', '⌨', () => []));
  if (neighbours.kabinet) {
    // Built by hand because its texts do not follow the pattern of section(): from 'kab.title'
    // that would derive 'kab.title.sub', while the hint is under 'kab.sub'. `as const` keeps the
    // id a literal, which SectionId demands.
    const account = { id: 'kabinet', label: t('kab.title'), hint: t('kab.sub'), icon: '👥' } as const;
    sections.push({ ...account, groups: () => [] });
  }
  return sections;
}

function section(
  id: SectionId,
  key: string,
  icon: string,
  groups: () => readonly ControlGroup[],
): SettingsSection {
  // The hint key is derived from the label key: 'set.ui' gives 'set.ui.sub'. A new section
  // therefore needs both texts.
  return { id, label: t(key), hint: t(`${key}.sub`), icon, groups };
}

/**
 * Several controls start from choice() and then override parts of it, so the spread must come
 * first and the override after it. For spinq and decor the list given to choice() is empty, which
 * makes them store text; the real choices are put in afterwards.
 */
function graphicsGroups(): readonly ControlGroup[] {
  const mouse = естьМышь();
  // 125% is offered only with a mouse. The last entry also caps the value shown: with 125 stored
  // and no mouse, the control shows min(125, 100) = 100. The stored number itself is not changed
  // by that.
  const scales = mouse ? [50, 75, 100, 125] : [50, 75, 100];
  return [
    {
      title: t('set.preset'),
      controls: [
        { kind: 'free', markup: presetButtons() },
        { kind: 'free', markup: benchmarkRow() },
      ],
    },
    {
      title: t('set.perf'),
      controls: [
        choice('fps', 'set.fps', 'fpsLimit', [
          [30, '30'],
          [60, '60'],
          [0, t('set.fps.none')],
        ]),
        {
          ...choice('rscale', 'set.rscale', 'renderScale', percents(scales)),
          value: Math.min(settings.renderScale ?? 100, scales.at(-1)!),
        },
        { ...choice('spinq', 'set.spinq', 'spinQuality', []), choices: qualityChoices() },
        {
          ...choice('decor', 'set.decor', 'decor', []),
          choices: [
            { value: 'auto', label: t('set.decor.auto') },
            { value: 'off', label: t('set.decor.off') },
            ...qualityChoices(),
          ],
          value: settings.decor ?? 'auto',
        },
        slider('particles', 'set.particles', 'particles', 0, 100, 10),
      ],
    },
    {
      title: t('set.effects'),
      controls: [
        toggle('set-glow', 'set.glow', 'glow'),
        toggle('set-dust', 'set.dust', 'dust'),
        toggle('set-bganim', 'set.bganim', 'bgAnim'),
        { ...toggle('set-parallax', 'set.parallax', 'parallax'), shown: mouse },
      ],
    },
  ];
}

/**
 * Without a mouse the smoothing, sharpening, bloom, vignette and grain controls are still built
 * but carry `shown: false`; the colour group has no such condition. `hint: undefined` takes away
 * the hint that choice() always derives, here 'set.cfilter.sub'.
 */
function imageGroups(): readonly ControlGroup[] {
  const mouse = естьМышь();
  return [
    {
      title: t('set.smoothGrp'),
      controls: [
        {
          ...choice('smooth', 'set.smooth', 'smoothing', [
            ['auto', t('set.auto')],
            ['high', t('set.smooth.high')],
            ['low', t('set.smooth.fast')],
            ['off', t('set.off')],
          ]),
          shown: mouse,
        },
        { ...slider('sharpen', 'set.sharpen', 'sharpen', 0, 40), hint: t('set.sharpen.sub'), shown: mouse },
        { ...slider('bloom', 'set.bloom', 'bloom', 0, 100), shown: mouse },
      ],
    },
    {
      title: t('set.colorGrp'),
      controls: [
        slider('brightness', 'set.brightness', 'brightness', 60, 140),
        slider('contrast', 'set.contrast', 'contrast', 60, 140),
        slider('saturation', 'set.saturation', 'saturation', 0, 160),
        {
          ...choice('cfilter', 'set.cfilter', 'colorFilter', [
            ['none', t('set.cf.none')],
            ['cold', t('set.cf.cold')],
            ['cinema', t('set.cf.cinema')],
            ['dark', t('set.cf.dark')],
          ]),
          hint: undefined,
        },
      ],
    },
    {
      title: t('set.filmGrp'),
      controls: [
        {
          ...slider('vignette', 'set.vignette', 'vignette', 0, 60),
          hint: t('set.vignette.sub'),
          shown: mouse,
        },
        { ...slider('grain', 'set.grain', 'grain', 0, 30), hint: t('set.grain.sub'), shown: mouse },
      ],
    },
  ];
}

/**
 * Language and device come first, then sizes, what is shown, and the window. The fullscreen switch
 * has no field in the settings: its state is read from the document when the group is built,
 * because the browser can leave fullscreen by itself.
 */
function interfaceGroups(): readonly ControlGroup[] {
  // Decides three things below: the interface sizes (four steps from 80 to 140 with a mouse, three
  // from 90 to 115 without), which size hint is used, and whether the cutout switch or the
  // fullscreen switch is shown.
  const mouse = естьМышь();
  return [
    { title: t('set.devGrp'), controls: [deviceChoice()] },
    { title: t('set.langGrp'), controls: [languageChoice()] },
    {
      title: t('set.sizes'),
      controls: [
        {
          ...choice(
            'uiscale',
            'set.uiscale',
            'uiScale',
            percents(mouse ? [80, 100, 120, 140] : [90, 100, 115]),
          ),
          hint: t(mouse ? 'set.uiscale.pc' : 'set.uiscale.mob'),
        },
        {
          ...choice('tscale', 'set.tscale', 'textScale', [
            [90, t('set.t.small')],
            [100, t('set.t.normal')],
            [115, t('set.t.large')],
          ]),
          hint: undefined,
        },
        { ...toggle('set-cutout', 'set.cutout', 'respectCutout'), shown: !mouse },
      ],
    },
    {
      title: t('set.showGrp'),
      controls: [
        toggle('set-hints', 'set.hints', 'showHints'),
        toggle('set-fps', 'set.fpsMeter', 'showFps'),
        toggle('set-names', 'set.names', 'showStarNames'),
        toggle('set-orbits', 'set.orbits', 'showOrbits'),
        toggle('set-flines', 'set.flines', 'showFleetLines'),
      ],
    },
    {
      title: t('set.windowGrp'),
      controls: [
        {
          kind: 'switch',
          id: 'set-fullscreen',
          label: t('set.fullscreen'),
          hint: t('set.fullscreen.sub'),
          on: document.fullscreenElement !== null,
          flip: toggleFullscreen,
          selfMade: true,
          shown: mouse,
        },
      ],
    },
  ];
}

function soundGroups(): readonly ControlGroup[] {
  // Kept in a variable so that the wrapped flip below can still call the plain one. Inside the
  // object literal the original would already be overridden.
  const vibration = toggle('set-vibration', 'set.vibration', 'vibration');
  return [
    {
      title: t('set.volGrp'),
      controls: [
        slider('vmaster', 'set.volMaster', 'volMaster', 0, 100),
        slider('vmusic', 'set.volMusic', 'volMusic', 0, 100),
        slider('vsfx', 'set.volSfx', 'volSfx', 0, 100),
      ],
    },
    {
      title: t('set.soundGrp'),
      controls: [
        {
          ...toggle('set-music', 'set.music', 'musicOn'),
          // The neighbour does the switching, and nothing is written to the settings here. If no
          // neighbour has provided toggleMusic, the press does nothing.
          flip: () => neighbours.toggleMusic?.(),
          selfMade: true,
        },
        {
          ...vibration,
          shown: естьВибрация(),
          // Flips first and then looks at the setting, so the condition sees the new value:
          // turning vibration on gives a short sample, turning it off stays still.
          flip: () => {
            vibration.flip();
            // The device is asked again because navigator.vibrate does not exist in every browser,
            // and calling it there would throw.
            if (settings.vibration && естьВибрация()) navigator.vibrate(VIBRATION_SAMPLE);
          },
        },
      ],
    },
  ];
}

/**
 * In the autosave choice 0 means off, and the other steps are built as pairs such as [10, '10 …']
 * with the translated word for years. `as const` keeps each one a pair instead of a loose array.
 */
function gameGroups(): readonly ControlGroup[] {
  // Held apart for the same reason as the vibration switch: its own flip is called from the
  // wrapper.
  const motion = toggle('set-motion', 'set.motion', 'reduceMotion');
  return [
    {
      title: t('set.flowGrp'),
      controls: [
        {
          ...choice('autosave', 'set.autosave', 'autoSaveYears', [
            [0, t('set.off')],
            ...[10, 25, 50].map((years) => [years, `${years} ${t('set.years')}`] as const),
          ]),
          hint: undefined,
        },
      ],
    },
    {
      title: t('set.viewGrp'),
      controls: [
        { ...toggle('set-shadows', 'set.shadows', 'shadows'), on: settings.shadows !== false },
        {
          ...motion,
          // The class on the body has to follow the setting at once. The second argument of toggle
          // forces the state, so the class is set from the new value and cannot drift from it, as
          // a blind toggle could.
          flip: () => {
            motion.flip();
            document.body.classList.toggle('reduce-motion', settings.reduceMotion);
          },
        },
        battleDisplayChoice(),
        toggle('set-notifications', 'set.notifications', 'notifications'),
      ],
    },
  ];
}

/**
 * Draws from the current state on every call, so it must be called again after a key was bound or
 * when a row starts or stops waiting.
 */
export function keysMarkup(): Markup {
  const row = (action: KeyAction) => {
    // An imported binding is live: this reads what the keyboard module holds now, not what it held
    // at import. At most one row can match, as it holds one action.
    const waits = ждёмКлавишу === action;
    // While a row waits, its button asks for a press instead of naming the key. `settings.keys`
    // may be unset, and then undefined goes to имяКлавиши.
    const name = waits ? t('set.press') : имяКлавиши(settings.keys?.[action]);
    return html`<div class="set-row key-row">
      <span class="set-label">${t(`key.${action}`)}</span>
      <button class="key-button ${waits && 'wait'}" data-key="${action}" type="button">${name}</button>
    </div>`;
  };
  return html`<section class="set-group">
    <p class="field-note">${t('set.keysNote')}</p>
    <div class="set-card">${KEY_ROWS.map(row)}</div>
    <button id="set-keys-reset" class="btn btn-wide" type="button">${t('set.keysReset')}</button>
  </section>`;
}

function presetButtons(): Markup {
  // The text keys use shorter names than the presets: 'economy' leads to 'set.preset.eco' for the
  // title and 'set.preset.eco.s' for the small line. The Record type makes a new preset fail to
  // compile until it has a short name.
  const shortNames: Readonly<Record<PresetName, string>> = { economy: 'eco', balanced: 'bal', max: 'max' };
  const button = (name: PresetName) => {
    const key = `set.preset.${shortNames[name]}`;
    // After a choice made by hand settings.preset is 'custom', which equals none of the names, so
    // no button is lit.
    const selected = settings.preset === name;
    return html`<button class="preset ${selected && 'sel'}" data-preset="${name}" type="button" aria-pressed="${String(selected)}">
      <strong>${t(key)}</strong><small>${t(`${key}.s`)}</small>
    </button>`;
  };
  // Object.keys is typed as plain strings, hence the cast. The buttons stand in the order in which
  // GFX_PRESETS lists them.
  return html`<div class="preset-row">${(Object.keys(GFX_PRESETS) as PresetName[]).map(button)}</div>`;
}

/**
 * The note has an id and the role of a status, so text put into it later is announced by screen
 * readers without moving the focus.
 */
function benchmarkRow(): Markup {
  return html`<div class="set-row bench-row">
    <span class="set-text"><span class="set-label">${t('set.bench')}</span><span id="bench-note" class="set-hint" role="status">${t('set.bench.sub')}</span></span>
    <button id="btn-bench" class="btn btn-small" type="button">${t('set.bench.btn')}</button>
  </div>`;
}

function deviceChoice(): SegmentControl {
  // Shared by the buttons and the hint, so the device named in the hint reads exactly like its
  // button.
  const label = (device: DeviceClass | 'auto') => t(`set.dev.${device}`);
  return {
    kind: 'segment',
    id: 'device',
    label: t('set.device'),
    hint: msg('set.device.sub', { чтоСейчас: label(устройствоСейчас()) }),
    value: settings.device ?? 'auto',
    choices: (['auto', 'phone', 'tablet', 'pc'] as const).map((value) => ({ value, label: label(value) })),
    // The value arrives as a general string or number; the cast holds because only the four
    // choices above can be picked. `selfMade` marks the controls of this page that hand the change
    // to another function instead of writing the setting themselves.
    choose: (value) => применитьУстройство(value as DeviceClass | 'auto'),
    selfMade: true,
  };
}

/**
 * Until a language has been stored, the detected one is lit. Each language is labelled from LANGS
 * and not through t(), so the labels do not depend on the current language. The list is fixed
 * here, and a new language has to be added to it by hand.
 */
function languageChoice(): SegmentControl {
  return {
    kind: 'segment',
    id: 'lang',
    label: t('set.lang'),
    hint: t('set.lang.sub'),
    value: settings.lang ?? detectLang(),
    choices: (['ru', 'en', 'uk'] as const).map((code) => ({ value: code, label: LANGS[code].название })),
    choose: (code) => changeLanguage(code as LangCode),
    selfMade: true,
  };
}

/**
 * One choice stands for two settings, which is why choice() is not enough here.
 */
function battleDisplayChoice(): SegmentControl {
  return {
    kind: 'segment',
    id: 'battleshow',
    label: t('set.battleShow'),
    hint: t('set.battleShow.sub'),
    value: видПоказаБоя(),
    choices: [
      { value: 'экран', label: t('set.battleShow.full') },
      { value: 'уголок', label: t('set.battleShow.corner') },
      { value: 'итог', label: t('set.battleShow.line') },
    ],
    // Keeps skipBattles in step with the chosen view: 'итог' sets it to true, 'экран' and 'уголок'
    // set it to false. Writing only one of the two would let them contradict each other. The
    // preset becomes 'custom', as with every choice made through choice().
    choose: (value) => {
      settings.боиПоказ = value as Settings['боиПоказ'];
      settings.skipBattles = value === 'итог';
      settings.preset = 'custom';
    },
  };
}

/**
 * The names of all settings that hold a boolean. Each field maps to its own name or to never, and
 * the index at the end joins what is left. NonNullable lets an optional boolean count, and `-?`
 * keeps undefined out of the result.
 */
type FlagField = {
  [Field in keyof Settings]-?: NonNullable<Settings[Field]> extends boolean ? Field : never;
}[keyof Settings];

/**
 * `on` is a copy taken when the control is built, while flip works on the live setting. A drawn
 * switch therefore needs a rebuild or its own update to show the new state.
 */
function toggle(id: string, key: string, field: FlagField): SwitchControl {
  return {
    kind: 'switch',
    id,
    label: t(key),
    hint: t(`${key}.sub`),
    on: Boolean(settings[field]),
    // An unset field counts as off, so the first flip makes it true. Nothing besides this field is
    // written.
    flip: () => {
      settings[field] = !settings[field];
    },
  };
}

/**
 * Carries the name of its field instead of a handler, so the writing is left to whoever reads the
 * control. It has no hint; callers that want one add it in a spread. The step is 5 unless given,
 * as particles does with 10.
 */
function slider(
  id: string,
  key: string,
  field: NumberField,
  min: number,
  max: number,
  step = 5,
): SliderControl {
  return { kind: 'slider', id, label: t(key), field, min, max, step, value: settings[field] };
}

/** A choice of numbers is stored as a number, a choice of names as text. */
function choice(
  id: string,
  key: string,
  field: keyof Settings,
  pairs: readonly (readonly [value: string | number, label: string])[],
): SegmentControl {
  // One number among the pairs is enough to make the whole choice numeric, so numbers and names
  // must not be mixed in one list. An empty list counts as text.
  const isNumber = pairs.some(([value]) => typeof value === 'number');
  return {
    kind: 'segment',
    id,
    label: t(key),
    hint: t(`${key}.sub`),
    value: settings[field] as string | number | undefined,
    choices: pairs.map(([value, label]) => ({ value, label })),
    // Number() matters when the value comes back from the page as text: '60' is stored as 60, and
    // '0' as 0, so later comparisons with numbers still hold. Object.assign is used because the
    // field is known only as some key of Settings. The preset turns 'custom' in the same step.
    choose: (value) => {
      Object.assign(settings, { [field]: isNumber ? Number(value) : value, preset: 'custom' });
    },
  };
}

/**
 * Gives the pairs that choice() expects: 75 becomes [75, '75%'], so the number is stored and the
 * text is only shown.
 */
function percents(values: readonly number[]): readonly (readonly [number, string])[] {
  return values.map((value) => [value, `${value}%`]);
}
