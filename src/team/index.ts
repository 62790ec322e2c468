export { InviteSheet } from './invite/InviteSheet';
export { JoinTeamPage } from './membership/JoinTeamPage';
export { LeaderPage } from './membership/LeaderPage';
export { TeamMemberPage } from './overview/TeamMemberPage';
export { TeamScreen } from './overview/TeamScreen';
