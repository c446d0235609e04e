/**
 * Signs drawn for this game, in a square of 24 units with y upwards: the emblems of the races, which no
 * system font shows alike, and a few signs that must read at a glance.
 */
export type Outline = readonly (readonly [x: number, y: number])[];

/**
 * Angles in this module are given as shares of a full turn, so 0.25 is a quarter.
 */
const TURN = 2 * Math.PI;
const MIDDLE = 12;
const CIRCLE_STEPS = 48;

/** By the sign they stand for. Outlines that run clockwise are filled, the others cut holes. */
export const EMBLEMS: Readonly<Record<string, readonly Outline[]>> = {
  '⊕': [...ring(10, 8.2), ...cross(8.4, 0.85), disc(3.1)],
  '⬢': [polygon(6, 10.4), hole(polygon(6, 7.6)), polygon(6, 5.6), hole(disc(2.3))],
  '▲': [
    [
      [12, 22],
      [22.4, 3.4],
      [1.6, 3.4],
    ],
    hole([
      [12, 16.9],
      [18, 6],
      [6, 6],
    ]),
    [
      [12, 13.4],
      [14.9, 7.6],
      [9.1, 7.6],
    ],
  ],
  '✦': [star(4, 11.2, 2.5), ...[1, 3, 5, 7].map((eighth) => disc(1.05, eighth / 8, 8.3))],
  '≋': [wave(17.4), wave(12), wave(6.6)],
  '◘': [disc(10.4), hole(disc(7.9, 0.125, 2.1)), disc(3, 0.125, 2.1)],
  '⌬': [polygon(6, 10.4), hole(polygon(6, 8.2)), ...ring(5.6, 3.7), disc(1.5)],
  '✷': [star(8, 10.8, 5.2), hole(disc(2.9)), disc(1.3)],
};

/**
 * Outlines of one sign may overlap: filled ones all run clockwise, so their overlaps stay filled.
 * The keys are single code points, since the font builder reads the first one.
 */
export const OWN_SIGNS: Readonly<Record<string, readonly Outline[]>> = {
  '🔊': [...speaker(), arc(13.4, 4.2, 1.7), arc(13.4, 8, 1.7)],
  '🔇': [...speaker(), bar(15.2, 8.6, 22, 15.4, 1.8), bar(15.2, 15.4, 22, 8.6, 1.8)],
  '⌖': [...ring(7.4, 5.8), disc(1.4), ...[0, 1, 2, 3].map((quarter) => tick(quarter / 4))],
  '⏭': [
    [
      [3, 19],
      [12, 12],
      [3, 5],
    ],
    [
      [11, 19],
      [20, 12],
      [11, 5],
    ],
    bar(20.6, 5, 20.6, 19, 2),
  ],
  '❤': [heart()],
  '🌌': [spiralArm(0), spiralArm(0.5), tilted(disc(3.3)), disc(0.8, 0.14, 9.6), disc(0.7, 0.66, 9.8)],
};

/**
 * Sine gives x and cosine y, so turn 0 points up and growing turns go clockwise: `around(0.25,
 * 10)` is [22, 12]. The shapes built on it are filled because of that direction.
 */
function around(turn: number, radius: number): readonly [number, number] {
  return [MIDDLE + radius * Math.sin(turn * TURN), MIDDLE + radius * Math.cos(turn * TURN)];
}

/**
 * The centre lies `distance` away from the middle in the direction `turn`. Both calls of `around`
 * add MIDDLE, so one is taken off again.
 */
function disc(radius: number, turn = 0, distance = 0): Outline {
  const [x, y] = around(turn, distance);
  return Array.from({ length: CIRCLE_STEPS }, (_, i) => {
    const [dx, dy] = around(i / CIRCLE_STEPS, radius);
    return [x + dx - MIDDLE, y + dy - MIDDLE] as const;
  });
}

/**
 * Reversing the points turns a filled outline into one that cuts. It works on a copy, as outlines
 * are read-only.
 */
function hole(outline: Outline): Outline {
  return [...outline].reverse();
}

function ring(outer: number, inner: number): readonly Outline[] {
  return [disc(outer), hole(disc(inner))];
}

/**
 * The first corner points straight up when `turn` is 0.
 */
function polygon(corners: number, radius: number, turn = 0): Outline {
  return Array.from({ length: corners }, (_, i) => around(turn + i / corners, radius));
}

/**
 * Corners alternate between the two radii, starting with an outer one at the top.
 */
function star(points: number, outer: number, inner: number): Outline {
  return Array.from({ length: 2 * points }, (_, i) => around(i / (2 * points), i % 2 ? inner : outer));
}

/**
 * The two bars overlap in the middle, and both run clockwise, so the crossing stays filled.
 */
function cross(reach: number, half: number): readonly Outline[] {
  const [low, high] = [MIDDLE - reach, MIDDLE + reach];
  return [bar(low, MIDDLE, high, MIDDLE, 2 * half), bar(MIDDLE, low, MIDDLE, high, 2 * half)];
}

/**
 * (dx, dy) is half the width, at right angles to the line. The corners run clockwise whichever way
 * the line points. The ends must differ, or the length to divide by is 0.
 */
function bar(x1: number, y1: number, x2: number, y2: number, width: number): Outline {
  const length = Math.hypot(x2 - x1, y2 - y1);
  const dx = ((y2 - y1) / length) * (width / 2);
  const dy = ((x2 - x1) / length) * (width / 2);
  return [
    [x1 - dx, y1 + dy],
    [x2 - dx, y2 + dy],
    [x2 + dx, y2 - dy],
    [x1 + dx, y1 - dy],
  ];
}

/**
 * Reaches from radius 5 to 11, so it crosses the ring of the sign ⌖ and sticks out on both sides.
 */
function tick(turn: number): Outline {
  return bar(...around(turn, 5), ...around(turn, 11), 1.7);
}

/**
 * Starts in the notch at the top, where y is 12 + 1.6 + 5 * 0.62 = 16.7, and runs clockwise by the
 * right lobe to the tip at about 3.06.
 */
function heart(): Outline {
  return Array.from({ length: CIRCLE_STEPS }, (_, i) => {
    const angle = (i / CIRCLE_STEPS) * TURN;
    const y = 13 * Math.cos(angle) - 5 * Math.cos(2 * angle) - 2 * Math.cos(3 * angle) - Math.cos(4 * angle);
    return [MIDDLE + 10 * Math.sin(angle) ** 3, MIDDLE + 1.6 + y * 0.62] as const;
  });
}

/**
 * Two full periods between x 1.6 and 22.4. The upper edge runs to the right and the lower one
 * back, which makes the band clockwise and 2.1 units high.
 */
function wave(y: number): Outline {
  const edge = (shift: number) =>
    Array.from({ length: 41 }, (_, i) => {
      const x = 1.6 + (i / 40) * 20.8;
      return [x, y + shift + 1.5 * Math.sin((i / 40) * 2 * TURN)] as const;
    });
  return [...edge(1.05), ...edge(-1.05).reverse()];
}

function speaker(): readonly Outline[] {
  return [
    [
      [2, 15.4],
      [6.2, 15.4],
      [12, 20.4],
      [12, 3.6],
      [6.2, 8.6],
      [2, 8.6],
    ],
  ];
}

/** A part of a ring to the right, as sound leaves a speaker. */
function arc(x: number, radius: number, width: number): Outline {
  // Angles here start from the right, not from the top as in `around`. They fall from 0.155 to
  // -0.155 of a turn, so the outer edge runs downwards and the whole outline clockwise.
  const edge = (r: number) =>
    Array.from({ length: 17 }, (_, i) => {
      const angle = (0.155 - (i / 16) * 0.31) * TURN;
      return [x - 1.6 + r * Math.cos(angle), MIDDLE + r * Math.sin(angle)] as const;
    });
  return [...edge(radius + width / 2), ...edge(radius - width / 2).reverse()];
}

/**
 * The arm winds 0.72 of a turn while its middle line moves out from radius 2.2 to 11.2 and its
 * half width shrinks from 2.75 to 0.35. At the start the inner edge is at -0.55, just past the
 * centre, where the sign's core covers it.
 */
function spiralArm(start: number): Outline {
  const edge = (side: number) =>
    Array.from({ length: 33 }, (_, i) => {
      const share = i / 32;
      const thickness = 2.4 * (1 - share) + 0.35;
      return around(start + share * 0.72, 2.2 + share * 9 + side * thickness);
    });
  return tilted([...edge(1), ...edge(-1).reverse()]);
}

/** Seen from the side, as a disc of stars is. */
function tilted(outline: Outline): Outline {
  // The outline is flattened first and turned by half a radian afterwards; the other order would
  // skew it. Neither step mirrors it, so filled outlines stay filled.
  const [cos, sin] = [Math.cos(0.5), Math.sin(0.5)];
  return outline.map(([x, y]) => {
    const flat = (y - MIDDLE) * 0.66;
    return [MIDDLE + (x - MIDDLE) * cos - flat * sin, MIDDLE + (x - MIDDLE) * sin + flat * cos] as const;
  });
}
