export { Card } from './Card';
export { HomeScreen } from './HomeScreen';
export { Section } from './Section';
