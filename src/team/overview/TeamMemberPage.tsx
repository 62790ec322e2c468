import { router } from 'expo-router';
import { View } from 'react-native';
import { CardLine, LoadState, useDeviceDay, useLoaded } from '@/customerBook';
import { isRefusal, type TeamMemberDetail } from '@/data/schemas';
import { t } from '@/i18n';
import { usePreferences } from '@/preferences';
import { pageGutter, spacing } from '@/theme';
import { EmptyState, ErrorLine, Page, PageHeader, RowList, Section, Text } from '@/ui';
import { getTeamMember } from '../teamClient';
import { MemberCustomerRow } from './MemberCustomerRow';
import { Numbers } from './Numbers';
import { useRefreshOnReturn } from './useRefreshOnReturn';

/** A member who has left the team is none of the user's business any more, whatever was loaded before. */
const loadMember = (id: string, zone: string): Promise<TeamMemberDetail | 'gone'> =>
  getTeamMember(id, zone).catch((error) => {
    if (isRefusal(error, 'MEMBER_NOT_FOUND')) return 'gone';
    throw error;
  });

/** What one member of the team does. */
export const TeamMemberPage = ({ id }: { id: string }) => {
  const { zone } = usePreferences();
  const { data, error, retry } = useLoaded(() => loadMember(id, zone), `${id}|${zone}`);
  useRefreshOnReturn(retry);
  const detail = data === 'gone' ? null : data;
  return (
    <Page>
      <PageHeader title={detail?.member.name ?? ''} onBack={router.back} />
      {detail ? (
        <Member {...detail} />
      ) : (
        <View style={{ paddingHorizontal: pageGutter }}>
          {data === 'gone' ? (
            <ErrorLine text={t('team.memberNotFound')} />
          ) : (
            <LoadState error={error} onRetry={retry} />
          )}
        </View>
      )}
    </Page>
  );
};

const Member = ({ member, weeks, stages, customers }: TeamMemberDetail) => {
  const now = useDeviceDay();
  return (
    <RowList
      data={customers}
      extraData={now}
      keyExtractor={({ id }) => id}
      contentContainerStyle={{ paddingHorizontal: pageGutter, paddingBottom: 40 }}
      ListHeaderComponent={
        <View style={{ gap: spacing.xl, marginBottom: spacing.sm }}>
          {member.via && (
            <Text variant="bodySmall" tone="muted">
              {t('team.member.via', { name: member.via })}
            </Text>
          )}
          <Numbers weeks={weeks} stages={stages} stagesTitle={t('team.stages')} />
          <Section title={t('team.customers')}>{null}</Section>
        </View>
      }
      ListEmptyComponent={<EmptyState message={t('team.customers.empty')} />}
      renderItem={({ item, index }) => (
        <CardLine isFirst={index === 0} isLast={index === customers.length - 1}>
          <MemberCustomerRow customer={item} separator={index > 0} now={now} />
        </CardLine>
      )}
    />
  );
};
