import { routes as developer } from './developer/routes';
import { routes as devices } from './devices/routes';
import { routes as feed } from './feed/routes';
import { routes as gallery } from './gallery/routes';
import { routes as login } from './login/routes';
import { routes as messages } from './messages/routes';
import { routes as places } from './places/routes';
import { routes as start } from './start/routes';
import { routes as web } from './web/routes';

export const commonRoutes = {
  ...developer,
  ...devices,
  ...feed,
  ...gallery,
  ...login,
  ...messages,
  ...places,
  ...start,
  ...web,
};
