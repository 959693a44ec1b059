import type { ServerResponse } from 'node:http';

const KEEP = 60_000;

/**
 * A browser sends a request again, down to its signature, when the connection broke off before the reply had come. It is
 * answered as it was the first time. On a connection that still stands, the same words are another wish.
 */
export class Repeats {
  private answered = new Map<string, { isLost: () => boolean; reply: Promise<unknown> }>();

  answer(sign: string | undefined, response: ServerResponse, act: () => Promise<unknown>): Promise<unknown> {
    const known = sign ? this.answered.get(sign) : undefined;
    if (known?.isLost()) return known.reply;
    const reply = act();
    if (!sign) return reply;
    const { socket } = response.req;
    // A client that wanted the connection to end had its reply before.
    const isLost = () => socket.destroyed && (response.shouldKeepAlive || !response.writableFinished);
    this.answered.set(sign, { isLost, reply });
    setTimeout(() => this.answered.delete(sign), KEEP).unref();
    return reply;
  }
}
