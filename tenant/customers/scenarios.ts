import type { Scenarios } from '../scenarios.ts';

export const scenarios: Scenarios = {
  /** 2,000 customers, most of them of one clerk. */
  manyCustomers: ({ stores }) => {
    const some = stores.filter((one) => one.Passed === 1 && one.LevelId === 1);
    for (let Id = 101 + stores.length; stores.length < 2000; Id += 1) {
      const like = some[Id % some.length];
      if (!like) return;
      const Name = `${like.Name}${Id}号店`;
      const near = { Longitude: like.Longitude + (Id % 50) * 0.001, Latitude: like.Latitude + (Id % 30) * 0.001 };
      stores.push({ ...like, ...near, Id, Name, Code: `KH${String(Id).padStart(5, '0')}`, Tel: `139${10000000 + Id}` });
    }
  },
};
