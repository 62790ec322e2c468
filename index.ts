import 'expo-router/entry';
import { deviceDatabase } from '@/data/deviceDatabase';

// Opening takes a while, and the first screen waits for what is stored: it begins before anything is drawn.
void deviceDatabase.open().catch(() => undefined); // who reads it opens it again, and is told
