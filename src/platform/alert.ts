import { Alert } from 'react-native';

/** Shows a system alert with one button. */
export const showAlert = (title: string, message: string): void => Alert.alert(title, message);
