import { useState } from 'react';
import { JoinConfirmation } from './JoinConfirmation';
import { TeamCodePage } from './TeamCodePage';

/** Joins a team by its code, once the user has seen whose it is and what its leader will see. */
export const JoinTeamPage = () => {
  const [code, setCode] = useState('');
  const [inviter, setInviter] = useState<string | null>(null);
  return inviter === null ? (
    <TeamCodePage code={code} onChange={setCode} onFound={setInviter} />
  ) : (
    <JoinConfirmation code={code} inviter={inviter} onBack={() => setInviter(null)} />
  );
};
