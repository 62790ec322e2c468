import { Fragment, type ReactNode, useState } from 'react';
import { Pills } from './Pills';
import type { Samples } from './samples';

interface SampleSwitchProps<Sample> {
  samples: Samples<Sample>;
  children: (sample: Sample, name: string) => ReactNode;
}

/** One of several samples; another one is drawn anew, with nothing left of what was done to the last. */
export const SampleSwitch = <Sample,>({ samples, children }: SampleSwitchProps<Sample>) => {
  const names = [...samples.keys()];
  const [name, setName] = useState(names[0] ?? '');
  const sample = samples.get(name);
  return (
    <>
      <Pills names={names} value={name} onChange={setName} />
      {sample && <Fragment key={name}>{children(sample, name)}</Fragment>}
    </>
  );
};
