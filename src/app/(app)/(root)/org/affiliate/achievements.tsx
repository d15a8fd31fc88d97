export { AffiliateAchievementsPage as default } from '@/affiliate/affiliate-achievements-page';
