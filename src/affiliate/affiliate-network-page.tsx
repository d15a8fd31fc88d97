/*
 * Shows the people and businesses around an affiliate: who referred them, whom they referred, and
 * whom those referred in turn. The network query feeds the first three sections and the sheet with
 * a member's details, while the businesses come from a second query that is loaded in steps.
 * Pressing a member stores their code, and the sheet finds the member again by that code.
 */
import { type ReactNode, useState } from 'react';
import { Text } from 'react-native-paper';
import { useAppSettings } from '@/core/display-settings';
import { APP_ROUTES } from '@/core/routes/app-routes';
import { goTo } from '@/core/routes/go-to';
import { useGrowingList } from '@/core/use-growing-list';
import { ListRow } from '@/design/lists/list-row';
import { EmptyState } from '@/design/states/empty-message';
import { Sheet } from '@/design/windows/sheet';
import { DataPage } from '@/pages/data-page';
import { InsteadOfPart } from '@/pages/instead-of-data';
import { itemsOf } from '@/pages/list-items';
import { More } from '@/pages/list-page';
import type { NetworkMember, OwnerAffiliate, ReferralSponsor } from '@/records/affiliate';
import {
  findMember,
  networkMemberCode,
  networkMemberJoinedAt,
  referralMemberLabel,
  referralNetworkSections,
  referralSourceLabel,
} from './network-members';
import { useAffiliateNetwork, useOwnerAffiliates } from './queries';
import { DetailRow, formatWhen, REFER_HEADER, ReferCard, ReferSectionHeader } from './refer-kit';

/** The user's referrer, both levels of their referrals, and the businesses they referred. */
export function AffiliateNetworkPage() {
  // The page itself follows the network query. The businesses are passed in `also`, and their
  // section shows its own placeholder.
  const network = useAffiliateNetwork();
  const businesses = useOwnerAffiliates();
  // The code stays after `isOpen`, so that the sheet isn't empty while it closes.
  const [chosen, setChosen] = useState({ code: '', isOpen: false });
  // Only the code is kept and not the member, so the state holds no copy that could grow old.
  const open = (member: NetworkMember) => setChosen({ code: networkMemberCode(member), isOpen: true });
  // Looked up again on each render, so an open sheet shows the new data after the network is
  // loaded anew. The code is empty until a member is pressed.
  const member = findMember(network.data, chosen.code);
  return (
    <DataPage title="My Network" header={REFER_HEADER} query={network} also={[businesses]}>
      {(data) => {
        const { sponsor, level1, level2 } = referralNetworkSections(data);
        // The sheet needs both an open state and a member that was found, so it also closes when
        // the chosen member is gone from a newer reply. Closing changes only `isOpen`.
        return (
          <>
            {sponsor ? <Referrer {...sponsor} /> : null}
            <ReferSectionHeader title="Level 1 referrals" />
            <Members members={level1} onPress={open}>
              <EmptyState
                message="No Level 1 referrals yet. Share your code to grow your network."
                actionLabel="Share Link"
                onAction={() => goTo(APP_ROUTES.orgAffiliateShare)}
              />
            </Members>
            <ReferSectionHeader title="Level 2 referrals" />
            <Members members={level2} onPress={open}>
              <EmptyState message="No Level 2 referrals yet." />
            </Members>
            <ReferSectionHeader title="Businesses you referred" />
            <Businesses list={businesses} />
            <Sheet
              title="Referral detail"
              visible={chosen.isOpen && member !== undefined}
              onClose={() => setChosen({ ...chosen, isOpen: false })}
            >
              {member ? <MemberDetail {...member} /> : null}
            </Sheet>
          </>
        );
      }}
    </DataPage>
  );
}

/**
 * Without a display name the code serves as the title, and then it appears again among the facts.
 */
function Referrer({ display_name, code, source, joined_at }: ReferralSponsor) {
  // Each part is empty or undefined when its data is missing, and the filter removes it before
  // joining. A sponsor with just the code K7 and no source label reads "Code K7", with no
  // separators around it.
  const facts = [
    code && `Code ${code}`,
    referralSourceLabel(source),
    joined_at && `Connected ${formatWhen(joined_at)}`,
  ];
  return (
    <>
      <ReferSectionHeader title="Your referrer" />
      <ReferCard>
        <ListRow last title={display_name || code} description={facts.filter(Boolean).join(' · ')} />
      </ReferCard>
    </>
  );
}

interface MembersProps {
  members: NetworkMember[];
  /**
   * Receives the whole member; the page takes the code from it.
   */
  onPress: (member: NetworkMember) => void;
  /** Shown for an empty list. */
  children: ReactNode;
}

function Members({ members, onPress, children }: MembersProps) {
  // Rows are drawn from `shown`, but emptiness and the last row are judged by the full `members`.
  // As long as `shown` stops short of the end, no row is marked as the last, since more will
  // follow.
  const shown = useGrowingList(members);
  return (
    <ReferCard>
      {members.length ? null : children}
      {shown.map((member) => (
        <ListRow
          key={member.id}
          title={referralMemberLabel(member)}
          description={[
            `Joined ${formatWhen(networkMemberJoinedAt(member))}`,
            networkMemberCode(member) && `Code ${networkMemberCode(member)}`,
            referralSourceLabel(member.source),
          ]
            .filter(Boolean)
            .join(' · ')}
          onPress={() => onPress(member)}
          last={member === members.at(-1)}
        />
      ))}
    </ReferCard>
  );
}

function MemberDetail(member: NetworkMember) {
  // Worked out first because it decides whether the row is there at all, as well as what it says.
  const source = referralSourceLabel(member.source);
  // `qualified_owners` counts only if `qualified_businesses` is null or missing, so a real zero in
  // the first is kept.
  return (
    <>
      <Text variant="titleLarge" role="heading">
        {referralMemberLabel(member)}
      </Text>
      <ReferCard>
        <DetailRow label="Code" value={networkMemberCode(member)} />
        <DetailRow label="Joined" value={formatWhen(networkMemberJoinedAt(member))} />
        {source ? <DetailRow label="Source" value={source} /> : null}
        <DetailRow
          last
          label="Business referrals"
          value={member.qualified_businesses ?? member.qualified_owners ?? 0}
        />
      </ReferCard>
    </>
  );
}

/**
 * Gets the query itself, which the placeholder and `More` both need besides the items.
 */
function Businesses({ list }: { list: ReturnType<typeof useOwnerAffiliates> }) {
  const { formatPrice } = useAppSettings();
  const businesses = itemsOf(list.data);
  // Gives two lines, joined by a line break below. A business without a plan reads "Plan: Free",
  // and one that never upgraded has a second line that ends after the sum earned.
  const factsOf = ({ current_plan, store_count, status, total_earned, last_upgrade_at }: OwnerAffiliate) => [
    `Plan: ${current_plan || 'Free'} · Stores: ${store_count} · Status: ${status}`,
    `Earned ${formatPrice(total_earned || 0)}${last_upgrade_at ? ` · Last upgrade ${formatWhen(last_upgrade_at)}` : ''}`,
  ];
  // Undefined data means that nothing has been loaded yet, which must not be mistaken for having
  // no businesses. Only a loaded, empty list gets the message about owners.
  return (
    <ReferCard>
      {list.data === undefined ? (
        <InsteadOfPart query={list} failed="The businesses you referred could not be loaded." />
      ) : businesses.length ? null : (
        <EmptyState message="No business owners linked yet." />
      )}
      {businesses.map((business) => (
        <ListRow
          key={business.id}
          title={business.organization_name}
          description={factsOf(business).join('\n')}
          last={business === businesses.at(-1)}
        />
      ))}
      <More list={list} />
    </ReferCard>
  );
}
