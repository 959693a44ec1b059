export const CELLS = 8;
/** Where the cells stand on the board, row by row; nothing stands in the middle. */
export const BOARD = [
  [0, 1, 2],
  [7, undefined, 3],
  [6, 5, 4],
] as const;

const LEAST_STEPS = 56;
const MORE_STEPS = 40;
const FASTEST = 30;
const SLOW = 100;

export interface Wheel {
  /** The lit cell; -1: none. */
  cell: number;
  steps: number;
  /** Milliseconds until the next step. */
  delay: number;
  /** Where the last draw ended. */
  last: number;
}

export const restingWheel: Wheel = { cell: -1, steps: 0, delay: 300, last: 0 };

export const startWheel = (wheel: Wheel): Wheel => ({ ...wheel, cell: 0, steps: 0 });

/** One step of the light: it gathers speed, loses it again, and stops on the prize's cell after enough rounds. */
export function turnWheel(wheel: Wheel, prize: number, random = Math.random()): { wheel: Wheel; isOver: boolean } {
  const steps = wheel.steps + 1;
  const cell = (wheel.cell + 1) % CELLS;
  const enough = LEAST_STEPS + Math.ceil(MORE_STEPS * random) - wheel.last;
  if (steps >= enough && cell === prize) return { wheel: { ...wheel, cell, steps, last: cell }, isOver: true };
  let { delay } = wheel;
  if (steps <= (enough * 2) / 3) delay = Math.max(FASTEST, delay - 30);
  else if (enough - steps <= 10) delay += 20;
  else delay = Math.min(SLOW, delay + 10);
  return { wheel: { ...wheel, cell, steps, delay }, isOver: false };
}
