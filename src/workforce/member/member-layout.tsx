import { areaStack } from '@/pages/area-stack';

export const MemberLayout = areaStack('[memberId]');
