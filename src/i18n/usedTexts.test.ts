import { readdirSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import { fileURLToPath } from 'node:url';
import ts from 'typescript';
import { expect, it } from 'vitest';
import catalogKeys from './catalogKeys.json';

const source = fileURLToPath(new URL('..', import.meta.url));
const argumentsOf = new Map(Object.entries(catalogKeys));

/** The keys that an expression can give: itself, or the branches of a condition. */
function keysOf(expression: ts.Expression): string[] {
  if (ts.isStringLiteralLike(expression)) return [expression.text];
  if (ts.isParenthesizedExpression(expression)) return keysOf(expression.expression);
  if (!ts.isConditionalExpression(expression)) return [];
  return [...keysOf(expression.whenTrue), ...keysOf(expression.whenFalse)];
}

/** The names of the values that a call passes; undefined where only the running app knows them. */
function passedNames(values: ts.Expression | undefined): string[] | undefined {
  if (!values) return [];
  if (!ts.isObjectLiteralExpression(values)) return undefined;
  if (values.properties.some(ts.isSpreadAssignment)) return undefined;
  return values.properties.map(({ name }) => (name && ts.isIdentifier(name) ? name.text : ''));
}

function problemsOf(call: ts.CallExpression): string[] {
  const [key, values] = call.arguments;
  if (!key || !ts.isIdentifier(call.expression) || call.expression.text !== 't') return [];
  if (ts.isTemplateExpression(key)) {
    const beginning = key.head.text;
    return [...argumentsOf.keys()].some((name) => name.startsWith(beginning))
      ? []
      : [`no texts ${beginning}…`];
  }
  const passed = passedNames(values);
  return keysOf(key).flatMap((name) => {
    const wanted = argumentsOf.get(name);
    if (wanted === undefined) return [`no text ${name}`];
    const missing = wanted
      .split(', ')
      .map((argument) => argument.split(':')[0] ?? '')
      .filter((argument) => argument !== '' && passed && !passed.includes(argument));
    return missing.map((argument) => `${name} without ${argument}`);
  });
}

it('has every text that the app names, and is given its arguments', () => {
  const problems = readdirSync(source, { recursive: true, encoding: 'utf8' })
    .filter((file) => /(?<!\.test)\.tsx?$/.test(file))
    .flatMap((file) => {
      const text = readFileSync(join(source, file), 'utf8');
      if (!/\bt\(/.test(text)) return [];
      const found: string[] = [];
      const visit = (node: ts.Node): void => {
        if (ts.isCallExpression(node))
          found.push(...problemsOf(node).map((problem) => `${file}: ${problem}`));
        ts.forEachChild(node, visit);
      };
      visit(ts.createSourceFile(file, text, ts.ScriptTarget.Latest));
      return found;
    });
  expect(problems).toEqual([]);
});
