import '@expo/metro-runtime';
import './src/shell/first-place';
import 'expo-router/entry';
