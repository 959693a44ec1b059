const tasks = new Map<string, { since: number }>();
const register = (name: string) => () => void tasks.set(name, { since: Date.now() });

/** The background tasks that a login starts and a logout ends, by name. */
export const TaskManager = {
  tasks: tasks as ReadonlyMap<string, { since: number }>,
  injectSettingsTask: register('TaskSettings'),
  injectCartTask: register('TaskCart'),
  cancelAllTask: (): void => tasks.clear(),
};
