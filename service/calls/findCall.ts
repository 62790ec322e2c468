import type { Call } from './call';
import { ServiceError } from './serviceError';

/** The values of a pattern's named parts in a path, or undefined when the path has another shape. */
function matchPath(pattern: string, path: string): ReadonlyMap<string, string> | undefined {
  const names = pattern.split('/');
  const parts = path.split('/');
  if (names.length !== parts.length) return undefined;
  const params = new Map<string, string>();
  for (const [index, name] of names.entries()) {
    const part = parts[index] ?? '';
    if (!name.startsWith(':')) {
      if (name !== part) return undefined;
    } else {
      try {
        params.set(name.slice(1), decodeURIComponent(part));
      } catch {
        return undefined; // a broken escape names nothing
      }
    }
  }
  return params;
}

export function findCall(
  calls: readonly Call[],
  method: string,
  path: string,
): { call: Call; params: ReadonlyMap<string, string> } {
  for (const call of calls) {
    const params = call.method === method ? matchPath(call.path, path) : undefined;
    if (params) return { call, params };
  }
  throw new ServiceError(404, 'NOT_FOUND');
}
