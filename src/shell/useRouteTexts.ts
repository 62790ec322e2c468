import { useLocalSearchParams } from 'expo-router';

/** What a page's address says, each as one text: a link can say anything twice, and then the first counts. */
export function useRouteTexts(): Readonly<Record<string, string | undefined>> {
  const parameters = Object.entries(useLocalSearchParams());
  return Object.fromEntries(parameters.map(([name, said]) => [name, [said].flat()[0]]));
}
