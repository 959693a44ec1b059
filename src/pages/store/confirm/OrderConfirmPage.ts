/** What the route loads. `OrderConfirm` itself is shared with the group buys' page: named by a route, it would load at start. */
export { default } from './OrderConfirm';
