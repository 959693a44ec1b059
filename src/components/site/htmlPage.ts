import { PixelRatio, Platform } from 'react-native';
import { ApiConfig } from '@/core/config/apiConfig';
import { safeUrl } from '@/core/config/build';
import { getBackgroundImages } from '@/core/utils/text';
import { MOST_ENLARGED } from '@/kit/theme';

const STYLE = `*{padding:0;margin:0}
div,img{max-width:100%!important}
img{height:auto!important;max-height:100%!important;vertical-align:middle}
body{color:#1F2329;font-family:-apple-system,"Segoe UI",Roboto,"Noto Sans CJK SC","Microsoft YaHei",sans-serif;line-height:1.5}`;

/** Android enlarges the letters of a page by itself. */
const sizes = () =>
  Platform.OS === 'ios'
    ? `html{-webkit-text-size-adjust:${100 * Math.min(PixelRatio.getFontScale(), MOST_ENLARGED)}%}`
    : '';

/** The server writes a line break as this character. */
const BREAK = '\x7f';

const AT_ONCE = 20;

/** A product may be described by hundreds of pictures: the later ones load once they are seen. */
function inTurn(body: string): string {
  let at = 0;
  return body.replace(/<img\b/gi, (tag) => (at++ < AT_ONCE ? tag : `${tag} loading="lazy"`));
}

/** A piece of the server's rich text as a page as wide as the screen. */
export function toPage(fragment: string): string {
  const text = fragment
    .replace('undefined', '')
    .replaceAll(`>${BREAK}<`, '><')
    .replaceAll(BREAK, '<br />')
    // A refresh would take browsers to another page without a press.
    .replace(/http-equiv/gi, 'data-equiv');
  const pictures = getBackgroundImages(text);
  const body = pictures.length
    ? pictures.map((uri) => `<img src="${uri.replace(/["']/g, '')}" style="width:100%;height:auto;">`).join('')
    : text;
  return `<!doctype html><html lang="zh-CN"><head><meta charset="utf-8">
<meta name="viewport" content="width=device-width,minimum-scale=1.0,maximum-scale=1.0,user-scalable=no">
<style>${STYLE}${sizes()}</style></head><body>${inTurn(body).replace(/http:[^"'\s<>)]+/g, safeUrl)}</body></html>`;
}

/**
 * Runs in the page: reports its height and its pictures whenever a late picture changes them, and taps on pictures.
 * A page that was covered while it loaded gets its height only once it is seen. One that shows nothing says so.
 */
export const MEASURE = `(function(){
  var last=0,due;
  function tell(message){window.ReactNativeWebView.postMessage(JSON.stringify(message))}
  function measure(){
    var height=Math.max(document.body.scrollHeight,document.documentElement.offsetHeight);
    if(height===last)return;
    last=height;
    var pictures=Array.prototype.filter.call(document.images,function(image){return !image.closest('a')});
    pictures.forEach(function(image){
      image.onclick=function(){tell({type:'onclick',currentImg:image.src})};
    });
    tell({type:'getheight',height:height,imgArray:pictures.map(function(image){return {uri:image.src}})});
  }
  Array.prototype.forEach.call(document.images,function(image){
    image.alt=image.alt||'';
    image.addEventListener('load',function(){due=due||setTimeout(function(){due=0;measure()},50)});
  });
  measure();
  setTimeout(function(){measure();if(!last)tell({type:'getheight'})},1500);
  if(window.ResizeObserver)new ResizeObserver(function(){if(!last)measure()}).observe(document.documentElement);
})()`;

/** The address of a picture with the tenant's watermark; only its own image server can draw one. */
export function withWaterMark(uri: string, template: string): string {
  const { imgDomain } = ApiConfig;
  if (!template || !imgDomain || !uri.startsWith(imgDomain)) return uri;
  const path = uri.slice(imgDomain.length).split('?')[0];
  return template.replace('$1', () => imgDomain).replace('$2', () => path);
}
