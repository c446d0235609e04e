/**
 * Lets browsers that lack a newer feature of style sheets show the page all the same: beside each rule that uses one
 * stands a plainer rule for them. Prefixes come from Autoprefixer. `browserslist` in `package.json` says for whom.
 */
import autoprefixer from 'autoprefixer';
import postcss, { type AtRule, type Root, type Rule } from 'postcss';

interface Feature {
  /** Whether the browser has it. */
  readonly test: string;
  readonly use: RegExp;
  /** Comes close without it. */
  readonly plainer: (value: string) => string;
}

/** One colour, such as `var(--blue)`, and its share if that is named. */
const COLOUR = String.raw`((?:[\w#-]|\((?:[^()]|\([^()]*\))*\))+)(?:\s+(\d+)%)?`;
const MIX = new RegExp(String.raw`color-mix\(\s*in srgb,\s*${COLOUR},\s*${COLOUR}\s*\)`, 'g');

const FEATURES: readonly Feature[] = [
  {
    test: '(color: color-mix(in srgb, red, blue))',
    use: /color-mix\(/,
    plainer: (value) =>
      value.replace(MIX, (_, one: string, share: string | undefined, other: string, rest?: string) =>
        Number(share ?? 100 - Number(rest ?? 50)) >= 50 ? one : other,
      ),
  },
  {
    test: '(width: 1cqw)',
    use: /\dcq[wh]\b/,
    plainer: (value) => value.replace(/(\d)cq([wh])\b/g, '$1v$2'),
  },
  { test: '(overflow: clip)', use: /^clip$/, plainer: () => 'hidden' },
];

/** The page's field is as large as the window, which older browsers can ask for. */
const FIELD = /^app\s+/;

export function suitOlderBrowsers(styles: string): string {
  const plugins = [{ postcssPlugin: 'plainer-rules', OnceExit: addPlainerRules }, autoprefixer()];
  return postcss(plugins).process(styles, { from: undefined }).css;
}

function addPlainerRules(root: Root): void {
  root.walkAtRules('container', (query) => {
    const params = olderQuestion(query.params.replace(FIELD, ''));
    const media = query.clone({ name: 'media', params });
    query.after(without('(container-type: size)', media));
  });
  const rules: Rule[] = [];
  root.walkRules((rule) => void rules.push(rule));
  for (const rule of rules) {
    if ((rule.parent as AtRule).name === 'keyframes') continue;
    for (const { test, use, plainer } of FEATURES) {
      const plain = rule.clone({ nodes: [] });
      rule.each((each) => {
        if (each.type === 'decl' && use.test(each.value))
          plain.append(each.clone({ value: plainer(each.value) }));
      });
      if (plain.nodes.length) rule.after(without(test, plain));
    }
  }
}

/** Asks for ranges and alternatives in the way that media queries have always known. */
function olderQuestion(question: string): string {
  return question
    .replace(/\((width|height) >= /g, '(min-$1: ')
    .replace(/\((width|height) < ([\d.]+)px/g, (_, side, limit) => `(max-${side}: ${limit - 0.02}px`)
    .replaceAll(' or ', ', ');
}

function without(test: string, node: Rule | AtRule): AtRule {
  return postcss.atRule({ name: 'supports', params: `not ${test}`, nodes: [node] });
}
