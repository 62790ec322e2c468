import { render, screen } from '@testing-library/react';
import { Text } from 'react-native';
import { expect, it } from 'vitest';
import { AppWindow } from '@/testing/AppWindow';
import { PageRowGroup } from './PageRow';

const Row = ({ separator = false }: { separator?: boolean }) => <Text>{separator ? 'line' : 'bare'}</Text>;

it('draws lines between the rows that are there', () => {
  render(
    <PageRowGroup>
      {null}
      <Row />
      {false}
      <Row />
    </PageRowGroup>,
    { wrapper: AppWindow },
  );
  expect(screen.getAllByText(/line|bare/).map((row) => row.textContent)).toEqual(['bare', 'line']);
});
