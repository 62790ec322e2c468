import { Redirect } from 'expo-router';

/** An address that no screen has leads to the first tab. */
const NotFoundRoute = () => <Redirect href="/" />;

export default NotFoundRoute;
