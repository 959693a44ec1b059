import type { ChildProcess } from 'node:child_process';

export const root: string;
export const zone: string;
export function build(): Promise<string>;
export function findChromium(): string | undefined;
export function startTenant(env?: Record<string, string>): Promise<{ port: number; url: string; child: ChildProcess }>;
