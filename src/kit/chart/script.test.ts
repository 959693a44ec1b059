import { expect, test } from 'vitest';
import { chartFunction, optionText } from './script';

test('an option travels as script text: functions as code, texts unable to end their string', () => {
  const option = {
    title: { text: '甲\n乙' },
    tooltip: { formatter: chartFunction('function (p) {\n  return p.name;\n}'), show: undefined },
    series: [{ data: [1, null, undefined, { name: '"); alert(1); ("', value: 2.5 }] }],
  };
  const read = new Function(`return ${optionText(option)}`)();
  expect(read.tooltip.formatter({ name: '丙' })).toBe('丙');
  expect(read).toMatchObject({
    title: { text: '甲乙' },
    series: [{ data: [1, null, null, { name: '"); alert(1); ("', value: 2.5 }] }],
  });
});

test('a compiled function is refused, since phones could not send it', () => {
  expect(() => optionText({ formatter: () => '' })).toThrow('chartFunction');
});
