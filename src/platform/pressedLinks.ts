import { randomBytes } from './secure';

/** Nobody can guess it. */
export const newKey = (): string => randomBytes(16).join('-');

/**
 * Tells of each link that is pressed, by its address behind the key. A page's scripts can say to the app whatever ours
 * say, but not this: it runs before them and leaves no trace of the key.
 */
export const tellPressed = (key: string, opensThem: boolean): string => `(function(key,opensThem){
  'use strict';
  document.currentScript.remove();
  var tell=ReactNativeWebView.postMessage.bind(ReactNativeWebView);
  document.addEventListener('click',function(event){
    var link=event.isTrusted&&event.target.closest&&event.target.closest('a[href]');
    if(!link||/^#/.test(link.getAttribute('href')))return;
    if(opensThem&&/^http/.test(link.href))event.preventDefault();
    tell(key+link.href);
  });
})('${key}',${opensThem});`;
