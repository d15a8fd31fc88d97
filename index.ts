import '@expo/metro-runtime';
import './src/shell/head-start';
import 'expo-router/entry';
