import { expect, it } from 'vitest';
import { mentionOf, readMoment } from './texts';

it('tells a text from the people mentioned in it', () => {
  const marks = ['刘洋', '赵敏'].map(mentionOf).join(',');
  expect(readMoment(`早会改到九点<br />带上\x7f样品${marks}`)).toEqual({
    text: '早会改到九点\n带上样品',
    names: ['@刘洋', '@赵敏'],
  });
  expect(readMoment('3 < 5')).toEqual({ text: '3 < 5', names: [] });
});
