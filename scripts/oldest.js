// The oldest browsers that the app is for: Safari of iOS 15.4 and Chrome 90. The build refuses what these can't read, and
// functions that they lack, in packages as well. What is used all the same, `public/index.html` gives them.
const UNREADABLE = [
  [/\(\?<[=!]/, 'a look-behind'],
  [/\(\?[a-z-]+:/, 'flags for a part of a pattern'],
];
const LACKED = new Set([
  ...['toReversed', 'toSorted', 'toSpliced', 'groupBy', 'fromAsync', 'withResolvers', 'structuredClone'],
  ...['isWellFormed', 'toWellFormed', 'isDisjointFrom', 'isSubsetOf', 'isSupersetOf', 'symmetricDifference'],
]);

/** A plug-in for Babel. Phones bring an engine of their own, which knows all of this. */
module.exports = (api) => {
  if (api.caller((caller) => caller?.platform) !== 'web') return {};
  const refuse = (path, what) => {
    throw path.buildCodeFrameError(`Browsers that the app is for don't know ${what}, see scripts/oldest.js.`);
  };
  const check = (path, pattern, flags = '') => {
    for (const [sign, what] of UNREADABLE) if (sign.test(pattern)) refuse(path, what);
    if (flags.includes('v')) refuse(path, 'the flag "v"');
  };
  return {
    visitor: {
      RegExpLiteral: (path) => check(path, path.node.pattern, path.node.flags),
      'NewExpression|CallExpression'(path) {
        const { callee, arguments: given } = path.node;
        if (callee.name === 'RegExp' && given[0]?.type === 'StringLiteral')
          check(path, given[0].value, given[1]?.value);
        const called = callee.property?.name ?? callee.name;
        if (LACKED.has(called)) refuse(path, called);
      },
    },
  };
};
