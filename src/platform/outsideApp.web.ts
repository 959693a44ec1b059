import { refusal, type Visit } from './visit';

const BUTTON = 'flex:1;height:44px;border:0;border-top:1px solid #ebedf0;background:none;font:inherit;cursor:pointer';

/** The same in a browser, which has no such apps. */
export const visitApp = (visit: Visit): Promise<boolean> =>
  new Promise((resolve) => {
    const { app, text, yes } = visit;
    const refused = refusal(visit);
    const dialog = document.createElement('dialog');
    dialog.style.cssText = 'width:280px;padding:0;border:0;border-radius:10px;font:15px/1.5 system-ui;color:#1f2329';
    dialog.setAttribute('aria-label', app);
    const add = (parent: HTMLElement, tag: string, style: string, content = '') => {
      const element = document.createElement(tag);
      element.style.cssText = style;
      element.textContent = content;
      parent.append(element);
      return element;
    };
    add(dialog, 'h3', 'margin:18px 16px 4px;font-size:16px;text-align:center', app);
    add(
      dialog,
      'p',
      'margin:0 16px 18px;text-align:center;white-space:pre-line;overflow-wrap:anywhere;max-height:60vh;overflow:auto',
      refused ?? text,
    );
    const row = add(dialog, 'div', 'display:flex');
    const end = (went: boolean) => () => {
      dialog.remove();
      resolve(went);
    };
    add(row, 'button', `${BUTTON};color:#646a73`, refused ? '知道了' : '取消').onclick = end(false);
    if (!refused) add(row, 'button', `${BUTTON};color:#d93a25;font-weight:600`, yes).onclick = end(true);
    dialog.addEventListener('cancel', end(false));
    document.body.append(dialog);
    dialog.showModal();
  });
