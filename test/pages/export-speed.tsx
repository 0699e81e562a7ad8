import { useState } from 'react';
import { Pressable, Text, View } from 'react-native';

import { measurePdf } from './export-speed/pdf';
import { measureRegistrationZip } from './export-speed/registrationZip';
import { measureSalesZip } from './export-speed/salesZip';
import { measureTruckWorkbook } from './export-speed/truckWorkbook';
import { measureWorkbook } from './export-speed/workbook';

const MEASURES = {
  Workbook: measureWorkbook,
  PDF: measurePdf,
  Truck: measureTruckWorkbook,
  ZIP: measureRegistrationZip,
  Sales: measureSalesZip,
};

/** For `npm run bench`: each button creates one export and shows how long that took. */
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
            measure().catch(String).then(setFigures);
          }}
        >
          <Text>{name}</Text>
        </Pressable>
      ))}
      <Text testID="figures">{figures}</Text>
    </View>
  );
}
