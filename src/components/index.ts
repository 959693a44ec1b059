export { Confirm } from './Confirm';
export { Badge } from './kit/Badge';
export { Button } from './kit/Button';
export { CheckBox } from './kit/CheckBox';
export { Input } from './kit/Input';
export { ListRow } from './kit/ListRow';
export { Overlay } from './kit/Overlay';
export { Toast } from './Toast';
