import { openFontLicense } from './openFontLicense';

export interface FontLicenseEntry {
  font: string;
  /** The authors' notice with the whole licence. */
  license: string;
}

/** Whose work the faces of share pictures are. */
const notices: readonly [font: string, notice: string][] = [
  [
    'DM Serif Display',
    "Copyright 2014-2018 Adobe (http://www.adobe.com/), with Reserved Font Name 'Source'. All Rights Reserved. Source is a trademark of Adobe in the United States and/or other countries. Copyright 2019 Google LLC.",
  ],
  ['Space Mono', 'Copyright 2016 The Space Mono Project Authors (https://github.com/googlefonts/spacemono)'],
  ['Kalam', 'Copyright (c) 2014, Indian Type Foundry (info@indiantypefoundry.com).'],
  [
    'Playfair Display',
    'Copyright 2017 The Playfair Display Project Authors (https://github.com/clauseggers/Playfair-Display), with Reserved Font Name "Playfair Display"',
  ],
  ['IBM Plex Mono', 'Copyright © 2017 IBM Corp. with Reserved Font Name "Plex"'],
  ['Caveat', 'Copyright 2014 The Caveat Project Authors (https://github.com/googlefonts/caveat)'],
  ['Patrick Hand', 'Copyright (c) 2010-2012 Patrick Wagesreiter (mail@patrickwagesreiter.at)'],
  ['Noto Serif Thai', 'Copyright 2022 The Noto Project Authors (https://github.com/notofonts/thai)'],
  [
    'Itim',
    'Copyright (c) 2015, Cadson Demak (info@cadsondemak.com), Copyright (c) 2014, Pablo Impallari (www.impallari.com|impallari@gmail.com)',
  ],
  ['Amiri', 'Copyright 2010-2022 The Amiri Project Authors (https://github.com/aliftype/amiri).'],
  [
    'Aref Ruqaa',
    'Copyright 2015-2020 The Aref Ruqaa Project Authors (https://github.com/alif-type/aref-ruqaa), with Reserved Font Name EURM10.',
  ],
  ['Noto Serif SC', 'Copyright 2012 Google Inc. All Rights Reserved.'],
  ['Noto Serif TC', 'Copyright 2012 Google Inc. All Rights Reserved.'],
  [
    'Shippori Mincho',
    'Copyright 2021 The Shippori Mincho Project Authors (https://github.com/fontdasu/ShipporiMincho)',
  ],
  [
    'Gowun Batang',
    'Copyright 2021 The Gowun Batang Project Authors (https://github.com/yangheeryu/Gowun-Batang)',
  ],
  [
    'ZCOOL KuaiLe',
    'Copyright 2018 The ZCOOL KuaiLe Project Authors (https://github.com/googlefonts/zcool-kuaile)',
  ],
  [
    'LXGW WenKai TC',
    'Copyright 2021-2023 LXGW (https://github.com/lxgw/LxgwWenKai)\nCopyright 2020 The Klee Project Authors (https://github.com/fontworks-fonts/Klee)',
  ],
  ['Klee One', 'Copyright 2020 The Klee Project Authors (https://github.com/fontworks-fonts/Klee)'],
  ['Gaegu', 'Copyright 2018 The Gaegu Project Authors'],
];

export const fontLicenses: readonly FontLicenseEntry[] = notices.map(([font, notice]) => ({
  font,
  license: `${notice}\n\n${openFontLicense}`,
}));
