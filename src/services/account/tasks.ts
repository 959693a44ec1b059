const tasks = new Map<string, { since: number }>();
const register = (name: string) => () => void tasks.set(name, { since: Date.now() });

/** The names of the background tasks that a login registers and a logout takes away. Nothing runs them. */
export const TaskManager = {
  tasks: tasks as ReadonlyMap<string, { since: number }>,
  injectSettingsTask: register('TaskSettings'),
  injectCartTask: register('TaskCart'),
  cancelAllTask: (): void => tasks.clear(),
};
