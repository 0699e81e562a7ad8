import { useState } from 'react';
import { Pressable, Text, View } from 'react-native';

import { measurePdf } from '../../bench/pdf';
import { measureRegistrationZip } from '../../bench/registrationZip';
import { measureSalesZip } from '../../bench/salesZip';
import { measureTruckWorkbook } from '../../bench/truckWorkbook';
import { measureWorkbook } from '../../bench/workbook';

const MEASURES = {
  Workbook: measureWorkbook,
  PDF: measurePdf,
  Truck: measureTruckWorkbook,
  ZIP: measureRegistrationZip,
  Sales: measureSalesZip,
};

/** Where `npm run bench` times the writers: a press runs one and shows its figures. */
export default function ExportSpeedPage() {
  const [figures, setFigures] = useState('');
  return (
    <View>
      {Object.entries(MEASURES).map(([name, measure]) => (
        <Pressable
          key={name}
          accessibilityRole="button"
          onPress={() => {
            setFigures('');
            measure().then(setFigures);
          }}
        >
          <Text>{name}</Text>
        </Pressable>
      ))}
      <Text testID="figures">{figures}</Text>
    </View>
  );
}
