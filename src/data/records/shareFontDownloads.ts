export interface ShareFontEntry {
  /** The name by which texts ask for it. */
  family: string;
  name: string;
  /** Its name on the server and on the device. */
  file: string;
  /** The length of the whole file. */
  bytes: number;
  /** Where the file comes from: a package and its path there. */
  source?: string;
}

/** The faces that are too large to come with the app. */
export const shareFontDownloads: readonly ShareFontEntry[] = [
  {
    family: 'DaysSerifSC',
    name: 'Noto Serif SC',
    file: 'NotoSerifSC-SemiBold.ttf',
    bytes: 14_807_044,
    source: '@expo-google-fonts/noto-serif-sc/600SemiBold/NotoSerifSC_600SemiBold.ttf',
  },
  { family: 'DaysSerifTC', name: 'Noto Serif TC', file: 'NotoSerifTC-SemiBold.ttf', bytes: 9_959_064 },
  {
    family: 'DaysSerifJP',
    name: 'Shippori Mincho',
    file: 'ShipporiMincho-SemiBold.ttf',
    bytes: 8_633_540,
    source: '@expo-google-fonts/shippori-mincho/600SemiBold/ShipporiMincho_600SemiBold.ttf',
  },
  {
    family: 'DaysSerifKR',
    name: 'Gowun Batang',
    file: 'GowunBatang-Bold.ttf',
    bytes: 8_178_604,
    source: '@expo-google-fonts/gowun-batang/700Bold/GowunBatang_700Bold.ttf',
  },
  {
    family: 'DaysHandSC',
    name: 'ZCOOL KuaiLe',
    file: 'ZCOOLKuaiLe-Regular.ttf',
    bytes: 1_514_968,
    source: '@expo-google-fonts/zcool-kuaile/400Regular/ZCOOLKuaiLe_400Regular.ttf',
  },
  { family: 'DaysHandTC', name: 'LXGW WenKai TC', file: 'LXGWWenKaiTC-Bold.ttf', bytes: 12_879_764 },
  {
    family: 'DaysHandJP',
    name: 'Klee One',
    file: 'KleeOne-SemiBold.ttf',
    bytes: 8_091_608,
    source: '@expo-google-fonts/klee-one/600SemiBold/KleeOne_600SemiBold.ttf',
  },
  {
    family: 'DaysHandKR',
    name: 'Gaegu',
    file: 'Gaegu-Bold.ttf',
    bytes: 2_961_780,
    source: '@expo-google-fonts/gaegu/700Bold/Gaegu_700Bold.ttf',
  },
];
