/** The page element of every shot, so that a weapon looks the same wherever it fires. */

/** A weapon whose one shot is drawn as a bundle of rockets. */
interface Salvo {
  /** Odd, so that the middle rocket flies straight. */
  readonly ракет: number;
  /** The outermost rockets' offset at its largest and at launch, in pixels, and their turn, in degrees. */
  readonly вбок: number;
  readonly старт: number;
  readonly разворот: number;
  readonly срок: string;
}

const ЗАЛПОВЫЕ_ОРУДИЯ: Readonly<Record<string, Salvo>> = {
  shard: { ракет: 7, вбок: 42, старт: 15, разворот: 85, срок: '1.15s' },
};

/** Outer rockets leave a little later, so that the salvo goes off as one burst. */
const OUTER_DELAY = 45;

export function собратьСнаряд(вид: string, цвет: string, путь: number): HTMLElement {
  const shot = document.createElement('div');
  shot.style.setProperty('--dist', `${путь}px`);
  shot.style.setProperty('--огонь', цвет);
  const salvo = Object.hasOwn(ЗАЛПОВЫЕ_ОРУДИЯ, вид) ? ЗАЛПОВЫЕ_ОРУДИЯ[вид] : null;
  if (!salvo) {
    shot.className = `battle-shot shot-${вид}`;
    return shot;
  }
  shot.className = `battle-shot battle-salvo salvo-${вид}`;
  shot.style.setProperty('--срок', salvo.срок);
  for (let i = 0; i < salvo.ракет; i++) {
    // From −1, the outermost on one side, to +1 on the other.
    shot.append(rocket(salvo, salvo.ракет > 1 ? (i / (salvo.ракет - 1)) * 2 - 1 : 0));
  }
  return shot;
}

function rocket({ вбок, старт, разворот }: Salvo, share: number): HTMLElement {
  const dart = document.createElement('i');
  dart.style.setProperty('--вбок', `${(share * вбок).toFixed(1)}px`);
  dart.style.setProperty('--старт', `${(share * старт).toFixed(1)}px`);
  dart.style.setProperty('--угол', `${Math.round(share * разворот)}deg`);
  dart.style.animationDelay = `${Math.round(Math.abs(share) * OUTER_DELAY)}ms`;
  return dart;
}
