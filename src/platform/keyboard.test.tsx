import { DeviceEventEmitter, Dimensions, Platform } from 'react-native';

import { watchKeyboardHeight } from './keyboard';

it('counts the navigation bar of an Android phone as part of the keyboard that covers it', () => {
  jest.replaceProperty(Platform, 'OS', 'android');
  const onHeight = jest.fn();
  watchKeyboardHeight(onHeight);
  const screenY = Dimensions.get('screen').height - 340;
  DeviceEventEmitter.emit('keyboardDidShow', { endCoordinates: { screenX: 0, screenY, width: 390, height: 292 } });
  expect(onHeight).toHaveBeenCalledWith(340);
});
