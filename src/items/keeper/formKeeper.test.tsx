import { fireEvent, render, screen } from '@testing-library/react';
import { expect, it, vi } from 'vitest';
import { type FormKeeper, useChildKeeper, useFormKeeper, useKeptState } from './formKeeper';

const firstCount = vi.fn(() => 1);

const Counter = ({ name, keeper }: { name: string; keeper?: FormKeeper }) => {
  const [count, setCount] = useKeptState(keeper, 'count', firstCount);
  return (
    <button type="button" onClick={() => setCount(count + 1)}>
      {name}
      {count}
    </button>
  );
};

const Host = ({ edited, child, open }: { edited: string; child: string; open: boolean }) => {
  const keeper = useFormKeeper(edited);
  const inner = useChildKeeper(keeper, 'inner', child);
  return (
    open && (
      <>
        <Counter name="form" keeper={keeper} />
        <Counter name="inner" keeper={inner} />
      </>
    )
  );
};

it('a form comes back as it was left, until another thing is edited', () => {
  const { rerender } = render(<Host edited="a" child="x" open />);
  const show = (edited: string, child: string) => {
    rerender(<Host edited={edited} child={child} open={false} />);
    rerender(<Host edited={edited} child={child} open />);
    return screen.getAllByRole('button').map(({ textContent }) => textContent);
  };
  for (const button of screen.getAllByRole('button')) fireEvent.click(button);
  firstCount.mockClear();
  expect(show('a', 'x')).toEqual(['form2', 'inner2']);
  expect(firstCount).not.toHaveBeenCalled();
  expect(show('a', 'y')).toEqual(['form2', 'inner1']);
  expect(show('b', 'y')).toEqual(['form1', 'inner1']);
});
