import { readdirSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import { fileURLToPath } from 'node:url';
import ts from 'typescript';
import { expect, it } from 'vitest';
import { failureText } from './failureText';

const core = fileURLToPath(new URL('../core', import.meta.url));

/** An example of the text that an expression gives; none when it is a text of the catalog. */
function exampleOf(expression: ts.Expression | undefined): string | undefined {
  if (!expression) return undefined;
  if (ts.isStringLiteralLike(expression)) return expression.text;
  if (!ts.isTemplateExpression(expression)) return undefined;
  return expression.head.text + expression.templateSpans.map(({ literal }) => `2${literal.text}`).join('');
}

/** Every sentence with which the core refuses something. */
const sentences = readdirSync(core, { recursive: true, encoding: 'utf8' })
  .filter((file) => /(?<!\.test)\.ts$/.test(file))
  .flatMap((file) => {
    const found: string[] = [];
    const visit = (node: ts.Node): void => {
      if (ts.isNewExpression(node) && node.expression.getText() === 'Error') {
        const sentence = exampleOf(node.arguments?.[0]);
        if (sentence) found.push(sentence);
      }
      ts.forEachChild(node, visit);
    };
    visit(ts.createSourceFile(file, readFileSync(join(core, file), 'utf8'), ts.ScriptTarget.Latest, true));
    return found;
  });

it('tells everything that the schedule core refuses in Chinese', () => {
  expect(sentences.length).toBeGreaterThan(30);
  const untold = sentences.filter((sentence) => !/^[^a-z{}]+$/.test(failureText(new Error(sentence), 'x')));
  expect(untold).toEqual([]);
});

it.each([
  [
    '3 occurrence changes no longer match this repeat rule. Review them before saving.',
    '有 3 处单次修改不符合新规则，请核对后再保存。',
  ],
  ['请输入事件标题。', '请输入事件标题。'],
  ['Cannot read properties of undefined', '无法保存，请重试。'],
])('says %j as %j', (message, text) => {
  expect(failureText(new Error(message), '无法保存，请重试。')).toBe(text);
});
