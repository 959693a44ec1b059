/** Small switches of the running app that many modules read and few set. */
export const flags = {
  isLogin: false,
  /** The store side asks for a login before it shows anything. */
  mustLogin: true,
  /** The app is bound to one site; a logout keeps it. */
  isAlone: false,
  isRememberMe: false,
  /** The start-up page has finished and moved on. */
  isRunning: false,
  isClickAdvert: false,
  isDebugger: false,
  isDeveloper: false,
  /** Offered to pages still to come: no page of this app reads these three. Prices take `Currency` of the site. */
  productType: 2,
  themeName: 'default',
  currency: '¥',
  /** The next three tell the app's edition: see `editions` in `GlobalContext`. */
  hasStorage: false,
  locRegister: false,
  hiddenManager: false,
  appNetWorkConnected: false,
  appNetWorkStatus: '',
  /** Counts logins and logouts; `thisLogin()` compares it. */
  loginCount: 0,
};
