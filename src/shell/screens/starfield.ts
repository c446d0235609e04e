/** The falling, twinkling stars over the menu and the setup screen, with a rare meteor. */

import { byId, isShown } from '../../client/page-elements';
import { settings } from '../../rules/state';

/**
 * Positions are in the canvas's own pixels, as is s, the fall for one frame. The radius r is in
 * layout pixels and is multiplied by the pixel ratio when drawn. The phase of the twinkle, tw, is
 * in radians.
 */
interface BackdropStar {
  x: number;
  y: number;
  readonly r: number;
  readonly s: number;
  tw: number;
}

/**
 * Here скорость is the fall in canvas pixels a millisecond, and наклон the sideways movement for
 * each pixel of fall, negative to the left. The life жизнь runs from 1 to 0, losing угасание each
 * millisecond: at 0.0013 a meteor lasts about 770 ms, at 0.0022 about 455 ms.
 */
interface Meteor {
  x: number;
  y: number;
  readonly скорость: number;
  readonly наклон: number;
  readonly длина: number;
  жизнь: number;
  readonly угасание: number;
  readonly яркость: number;
}

/** Square layout pixels for each star. */
export const AREA_PER_STAR = 9000;
/**
 * Browsers pause animation frames in a background tab, so the first step after a return could last
 * minutes. Without this limit a meteor would jump across the sky.
 */
const MAX_STEP_MS = 64;
const MAX_METEORS = 2;
const FIRST_METEOR_MS = 1800;
const HEAD_RADIUS = 9;
const TAIL_WIDTH = 2.8;

/** Of the drawing, which the canvas gives up while nobody sees it. */
let width = 0;
let height = 0;
let stars: BackdropStar[] = [];
let meteors: Meteor[] = [];
let доМетеора = FIRST_METEOR_MS;
/**
 * Null until the first frame, which has no earlier stamp to measure from and counts as 16 ms.
 */
let lastFrame: number | null = null;

/**
 * Call it once. A second call would start another loop over the same stars and meteors, and they
 * would move twice in a frame.
 */
export function starfieldBg(): void {
  const canvas = byId<HTMLCanvasElement>('starfield');
  const pen = canvas?.getContext('2d');
  if (!canvas || !pen) return;
  const frame = (stamp: number) => {
    const step = lastFrame === null ? 16 : Math.min(MAX_STEP_MS, stamp - lastFrame);
    lastFrame = stamp;
    moveStars();
    moveMeteors(step);
    const isSeen = isShown('starfield');
    // A size of 0 by 0 gives up the drawing while the stars go on moving. The fitting has to
    // precede the drawing, because a change of size wipes the canvas.
    fitCanvas(canvas, isSeen ? width : 0, isSeen ? height : 0);
    if (isSeen) drawStarfield(pen);
    requestAnimationFrame(frame);
  };
  buildStarfield();
  addEventListener('resize', buildStarfield);
  requestAnimationFrame(frame);
}

function buildStarfield(): void {
  width = Math.floor(innerWidth * devicePixelRatio);
  height = Math.floor(innerHeight * devicePixelRatio);
  // Counted in layout pixels, so a denser display gets no more stars: 1920 by 1080 gives 230.4,
  // hence 230.
  const count = Math.floor((innerWidth * innerHeight) / AREA_PER_STAR);
  stars = Array.from({ length: count }, () => ({
    x: Math.random() * width,
    y: Math.random() * height,
    r: 0.3 + 1.6 * Math.random(),
    s: 0.05 + 0.3 * Math.random(),
    tw: Math.random() * 2 * Math.PI,
  }));
}

/** Writing a size wipes a canvas, even the same one. */
function fitCanvas(canvas: HTMLCanvasElement, toWidth: number, toHeight: number): void {
  if (canvas.width !== toWidth) canvas.width = toWidth;
  if (canvas.height !== toHeight) canvas.height = toHeight;
}

function moveStars(): void {
  for (const star of stars) {
    star.tw += 0.02;
    star.y += star.s;
    if (star.y > height) star.y = 0;
  }
}

function drawStarfield(pen: CanvasRenderingContext2D): void {
  pen.clearRect(0, 0, width, height);
  pen.fillStyle = 'rgb(180, 210, 255)';
  for (const { x, y, r, tw } of stars) {
    // The opacity swings between 0.1 and 0.6.
    pen.globalAlpha = Math.max(0, 0.35 + 0.25 * Math.sin(tw));
    pen.beginPath();
    pen.arc(x, y, r * devicePixelRatio, 0, 2 * Math.PI);
    pen.fill();
  }
  // Meteors carry their opacity in their colours; the last star's would dim them as well.
  pen.globalAlpha = 1;
  for (const meteor of meteors) drawMeteor(pen, meteor);
}

function moveMeteors(step: number): void {
  if (settings.reduceMotion) {
    meteors = [];
    return;
  }
  // Reduced motion returns above this line, so the wait stands still and later resumes where it
  // was.
  доМетеора -= step;
  if (доМетеора <= 0 && meteors.length < MAX_METEORS) {
    meteors.push(newMeteor());
    доМетеора = 4000 + 8000 * Math.random();
  }
  // Survivors are moved to the front of the same array. The write position never passes the meteor
  // being read, so none is overwritten before its turn, and the cut at the end drops the rest.
  let left = 0;
  for (const meteor of meteors) {
    meteor.x += meteor.наклон * meteor.скорость * step;
    meteor.y += meteor.скорость * step;
    meteor.жизнь -= meteor.угасание * step;
    if (meteor.жизнь > 0 && meteor.y <= 1.15 * height) meteors[left++] = meteor;
  }
  meteors.length = left;
}

/** It starts just above the top edge, so that it crosses the sky diagonally. */
function newMeteor(): Meteor {
  // A meteor falling left starts between 0.55 and 1.05 of the width, one falling right between
  // -0.05 and 0.45, so both head into the picture.
  const toLeft = Math.random() < 0.5;
  const slope = 0.42 + 0.3 * Math.random();
  return {
    x: ((toLeft ? 0.55 : -0.05) + 0.5 * Math.random()) * width,
    y: -0.05 * height,
    скорость: (0.55 + 0.55 * Math.random()) * devicePixelRatio,
    наклон: toLeft ? -slope : slope,
    длина: (170 + 210 * Math.random()) * devicePixelRatio,
    жизнь: 1,
    угасание: 0.0013 + 0.0009 * Math.random(),
    яркость: 0.9 + 0.35 * Math.random(),
  };
}

/** The head is brighter than the tail, so that the streak does not read as a scratch on glass. */
function drawMeteor(pen: CanvasRenderingContext2D, meteor: Meteor): void {
  const { x, y, наклон, длина } = meteor;
  // The brightness may exceed 1, which delays the fading: at 1.25 the streak keeps full strength
  // until its life drops below 0.8.
  const strength = Math.min(1, Math.max(0, meteor.жизнь) * meteor.яркость);
  const light = (colour: string, share: number) => `rgba(${colour}, ${(share * strength).toFixed(3)})`;

  // The tail points back along the flight: with a slope of 0.5 and a length of 200 it begins 100
  // pixels to the left and 200 above the head. The gradient and the stroke below must share these
  // two points, or the bright end would miss the head.
  const tail = pen.createLinearGradient(x - наклон * длина, y - длина, x, y);
  tail.addColorStop(0, light('150, 200, 255', 0));
  tail.addColorStop(0.55, light('170, 215, 255', 0.4));
  tail.addColorStop(0.88, light('215, 238, 255', 0.85));
  tail.addColorStop(1, light('255, 255, 255', 1));
  pen.strokeStyle = tail;
  pen.lineWidth = TAIL_WIDTH * devicePixelRatio;
  pen.lineCap = 'round';
  pen.beginPath();
  pen.moveTo(x - наклон * длина, y - длина);
  pen.lineTo(x, y);
  pen.stroke();

  const radius = HEAD_RADIUS * devicePixelRatio;
  const head = pen.createRadialGradient(x, y, 0, x, y, radius);
  head.addColorStop(0, light('255, 255, 255', 1));
  head.addColorStop(0.35, light('210, 235, 255', 0.55));
  head.addColorStop(1, light('190, 225, 255', 0));
  pen.fillStyle = head;
  pen.beginPath();
  pen.arc(x, y, radius, 0, 2 * Math.PI);
  pen.fill();
}
