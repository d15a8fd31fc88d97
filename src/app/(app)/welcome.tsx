export { WelcomeScreen as default } from '@/onboarding/welcome/welcome-screen';
