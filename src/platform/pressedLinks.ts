import { randomBytes } from './secure';

/** Nobody can guess it. */
export const newKey = (): string => randomBytes(16).join('-');

/**
 * Tells of each link that is pressed, by its address behind the key, instead of following it. A page's scripts can say to
 * the app whatever ours say, but not this: it runs before them and leaves no trace of the key. A place within a browser's
 * rich text would be looked for in the app itself, which then stood in the frame.
 */
export const tellPressed = (key: string): string => `(function(key){
  'use strict';
  document.currentScript.remove();
  var tell=ReactNativeWebView.postMessage.bind(ReactNativeWebView);
  document.addEventListener('click',function(event){
    var link=event.isTrusted&&event.target.closest&&event.target.closest('a[href]');
    if(!link)return;
    var stays=/^#/.test(link.getAttribute('href'));
    if(stays?location.protocol==='about:':/^http/.test(link.href))event.preventDefault();
    if(!stays)tell(key+link.href);
  });
})('${key}');`;
