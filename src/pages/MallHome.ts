/** The shop's home page: stores buy on it, staff look at it. */
export { default as MallHome } from './store/decorate/Decorate';
