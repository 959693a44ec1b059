import { randomBytes } from './secure';

/** Nobody can guess it. */
export const newKey = (): string => randomBytes(16).join('-');

/**
 * Tells of each link that is pressed, by its address behind the key, instead of following it, and of a picture by the key
 * alone. A page's scripts can say to the app whatever ours say, but not this: it runs before them and leaves no trace of the
 * key. A place within a browser's rich text would be looked for in the app itself, which then stood in the frame.
 */
export const tellPressed = (key: string): string => `(function(key){
  'use strict';
  document.currentScript.remove();
  var tell=ReactNativeWebView.postMessage.bind(ReactNativeWebView);
  document.addEventListener('click',function(event){
    if(!event.isTrusted||!event.target.closest)return;
    var link=event.target.closest('a[href],area[href]');
    if(!link)return event.target.tagName==='IMG'&&tell(key);
    var stays=/^(#|about:)/.test(link.getAttribute('href'));
    if(stays?location.protocol==='about:':/^http/.test(link.href))event.preventDefault();
    if(!stays)tell(key+link.href);
  },true);
})('${key}');`;

/**
 * Rich text that begins with this script. After it none but the `allowed` run, and no form sends anything: whoever writes a
 * product's description could ask its readers for their passwords. What a phone's web view is given to run does so in any
 * case. Pages that a text embeds, such as videos, run their own scripts.
 */
export function beginWith(script: string, html: string, allowed = 'none'): string {
  const policy = `script-src '${allowed}'; form-action 'none'`;
  const head = `<head><script>${script}</script><meta http-equiv="Content-Security-Policy" content="${policy}">`;
  return html.replace('<head>', () => head);
}

/** What follows a press comes within this time. */
const AT_ONCE = 1000;

/** Whether what a page says may follow from that press. */
export const isFresh = (pressedAt: number): boolean => Date.now() - pressedAt < AT_ONCE;
