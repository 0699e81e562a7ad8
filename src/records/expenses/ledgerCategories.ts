/**
 * The types of expenses below each heading of the ledger, as `normalizeLedgerExpenseTypeKey` writes them. This is plain
 * text, so that people can easily read and correct it.
 */
const TYPES_BY_LEDGER = {
  Others: `
    accounts, agent and comission fees, bank charges, business license, card stamp and lamination, fain, instalment,
    likizo, monthly expenses, muhuri wa moto kwacha 100, nenda kwa usalama, nssf, others, personal, police report,
    salary and monthly expenses, tra expenses`,
  Insurance: `
    insurance`,
  Latra: `
    latra, latra penalty`,
  Oil: `
    diff oil, engine oil, gearbox oil, hydraulic, oil and gas, oil and services`,
  C28: `
    application fee, cancellation c 28, kuchora transit goods, transfer card, transit good`,
  Fuel: `
    diesel, fuel, petrol`,
  'Loading and offloading': `
    container detention, drop of container, kigamboni bridge, kingamuzi, kuhakiki mizani, kuosha, kupima upepo,
    loading expenses, mizani, parking fee, port, ulinzi`,
  Detection: `
    detention charges`,
  Boarder: `
    bond, border congo, border expenses, border malawi, border tunduma, carrier licence tunduma, chanjo tunduma,
    chemical permit, city council zmb, comesa, extra bond border tunduma, extra border expenses, kanso mbala,
    mineral permit council, passport, peage fee, penalty zmb zra, permits, port health tunduma, roadtall, tallget`,
  Maillage: `
    additional mileage, extra mileage, millage, nauli, overstay, posho, posho ya chakula, return cargo balance,
    return mileage`,
  Spare: `
    a c filter, a c labour, accelerator cable, accelerator pedal, accelerator pump cylinder, accelerator sensor,
    accerelator cylinder, air cleaner, air cleaner cover, air cleaner housing, air coupling connector, air dryer,
    air dryer complete, air filter element, air pipe, air sensor, air switch, airbag booster, aircleaner cover,
    aircleaner upepo, allignment and balance, alternator, altinator, aradite, balljoint, banju bolt, battery cover,
    battery n150, battery n170, battery n180, battery n200, battery n50, battery n60, battery ns60, battery switch,
    battery terminal, bawaba, bearing, belt rotter, blower filter, bolt, bonnet cable lock, bonnet lock round,
    boya la tank, bracket airbag, brake chamber, brake fluid, brake fluid tank, brake foot valve, brake labour,
    brake pad, brake sensor, brake shoe, brake shoe carrier, brake shoe pressing machine, brake shoe roller,
    brake switch, brake valve, brakebooster, brakedisk, breakdown expenses, brush holder, buffer, bulb h1, bulb h3,
    bulb h4, bulb h7, bulb holder, bush, butterfly, cabin boom, cabin booster, cabin bracket, cabin bulb,
    cabin bush, cabin filter, cabin hanger, cabin jack, cabin lock, cabin spring, cabin suspension, cable tie,
    caliper, cap, cargo belt, castrol 20w50, chrome, clamp, clutch fan, clutch plate, coil, combination switch,
    compressor, compressor pipe, compressor ring, computer diagnosis, con rod bearing, connecting rod arm,
    connecting rod bearing, connections, connector plastic, connector steel, consumables, container lock, control,
    coolant, corner fender, crane shaft, cut off, cut out, cutting disc, cylinder head gasket, dashboard,
    dawa ya kutu, deep stick, delivery valve, diesel filter, diff bolt, diff kit, disc rotter, door assembly,
    door cover, door glass machine, door handle, door lock assembly, door protecting plank, door step cover,
    door trim, double h valve, drain valve, drum, ebs control module, elbow slander head, electric connector,
    electric wire, engine mounting, engineering, evaporator, exhaust mainford front, exhaust pipe gasket,
    exhaust valve, expansion tank, expansion valve, fan belt, fan belt faw, feed pump, fiber washer, filters,
    fire extinguisher, fire extinguisher service, flasher, flexible exhaust pipe, fog light, foot shield right,
    four circuit valve, front black net, front bumper metal, front cabin bracket, front panel, front silver grill,
    frywheel, frywheel bearing, frywheel bolt, fuel gauge sensor, fuse box, g l knob, gasket kit, gasket kit 8500a,
    gasket marker, gear box, gear box filter, gear lever, gear lever cable, gear lever knob, gear pump,
    gear pump iveco, gearbox filter, grease, grinder, grinding dics, hand brake, hand brake valve, head lamp,
    head lamp lense, headlamp, headlamp bracket, headlamp holder, holder, horn, hose pipe, hose supply valve,
    hub nut, hydraulic pipe, ignition switch, indicator, injector pump, inlet and exhaust valve, inlet valve,
    inner door cover, inner door lock, intake valve, intercooler, intercooler exhaust, intercooler service, jack,
    jicho, jost complete, josty pin with plate, kichuchu cha kamanda gear, kichuchu kamanda gear, kinanda, kingpin,
    kitako cha booster, kupress pipe, lamp holder, landing jacks, leveling valve, leveling valve trailer, lift pump,
    lift pump for faw 380hp, light handle, liner cylinder, liner water, lining brake, lock clutch bearing,
    locker shaft, logo faw, long side panel, lower front show, mag ultra safe, magneto, magneto cover, main bearing,
    main valve, mainford, mainford gasket, master cylinder, material rangi, mechanical,
    membrane for faw 380hp 2420503019, mkaa wa sychonize, mounting, mtego wa cabin, mudguard, mudguard apron,
    muffler, mufler complete, mwamba wa cabin, mwezi, mwezi complete, nari, neutral switch, nitrogen gas,
    nozzle bush, nozzle dlla p188, nozzle tip, nozzle washer, nozzles 155p 180, o ring, oil cap, oil cooler gasket,
    oil filter, oil seal, oil sensor, oil stop cylinder, overflow valve, overhaul gasket, parking bulb p21w,
    parking bulb r10w, parking bulb w5w, part set 2447010004, pin, pin josty, piston, piston pin,
    piston pin lock retainer, piston ring, plate, plate 12mm 4 x 8, plate no light, plunger 546, plunger p66 564,
    pressure limit valve, pump calibration, pump service, r bearing lock, r kit compressor, r kit spindle, r valve,
    radiator, radiator service, rangi compressor expenses, reflector bati, reflector sticker, relay, relay rfc,
    relay stater, relay valve, release bearing, repair kit, repair kit steering box, reservoir cap, return spring,
    reverse alarm, reverse sensor, reverse switch, ring piston, roller tapet, round lamp, rubber booster,
    rubber za ruller, sample gasket, sample rubber, seal, seat cover, second step cover, sensor, service charge,
    service labour, servo clutch, set of wiper blade, sevo clutch for faw 380hp, shelack, shim, shock up diff,
    shock up rear, short side panel, show grill, show lock, show showcap, showcap, showcap holder, side cover,
    side light, side maker lamp, side mirror, single h halve, six way valve sensor, skio la radiator,
    slack adjuster, slander head, slander head gasket, sleeve, sleeve rubber, sliding sleeve, solenoid starter,
    spacer, spare parts, spark plug, speedmeter sensor, spencer, split pull ring, spring, spring pin,
    sprinter switch, stair step, stair step cover, starter, starter bendex, starter button, steering arm,
    steering box seal, steering culumn, steering power, steering power filter, step pedal, step supporting arm,
    stick za dongo, stop engine, stop engine cylinder, stopper, structural material, sun visor light, swiss pipe,
    switch, sychonize gear, sychonize ring, tail lamp horse, tail lamp trailer, tank, temperature sensor,
    tension roller, terios sensor, terminal, terminal wire, thermostat, thread tape, thrust washer, tierod hand,
    top cover, top cover gasket, trailer connector, trailer pin, trailer valve, triangle, tubless valve, turbo,
    turbo cap, turbo filter, turbo gasket, turbo hose, turbo pipe, turbo repair, turbo repair charger,
    turbo repair kit, turbo sensor, turbo stud, turbo supercahger, turubai, u bolt, v arm bolt, vali, valve,
    valve guide, valve seal, vat out put, vgt, vin tape, visa renewal, washel, water dat, water jacket, water pipe,
    water pipe compressor, water pump, water sensor, water separator, water separator paper, water tank,
    wheel alignment, wheel balance, wheel cap, wheel spanner, wheel stud, wind shield, window glass door,
    window glass handle, window glass machine, windshield decorative panel, wiper, wiper arm, wiper link,
    wiper machine, wiper tank motor, wiper water tank, wiring`,
  Tyre: `
    11r22 5 terios, 11r22 5 trailer, 195 65r15, 205 65r15, 215 50r17, 215 60r16, 215 60r17, 215 70r15,
    225 65r17 at5, 235 65r17, 265 65 r 18 dunlop, diff tyre 315, dunlop sa 215 60 r16, front tyre 315,
    kubadilisha tyre, pancha, retrade, rim 315, super single rim, super single tyre, trailer tyre 315, tyre 70 215`,
};

/** The ledger heading for each type of expense. */
export type LedgerAssignments = ReadonlyMap<string, string>;

export const FINANCIAL_EXPORT_LEDGER_ASSIGNMENTS: LedgerAssignments = new Map(
  Object.entries(TYPES_BY_LEDGER).flatMap(([ledger, types]) =>
    types.split(',').map((type) => [type.trim(), ledger] as const),
  ),
);

export const FINANCIAL_EXPORT_LEDGER_CATEGORIES: readonly string[] = Object.keys(TYPES_BY_LEDGER);

/** Heading for types that have no other. */
export const OTHER_LEDGER_CATEGORY = 'Others';

const NONE: LedgerAssignments = new Map();

/** Turns "A/C Filter" into "a c filter". */
export function normalizeLedgerExpenseTypeKey(typeName: string): string {
  return typeName
    .toLowerCase()
    .replace(/[()[\]/\\.,_\s-]+/g, ' ')
    .trim();
}

/** The company's own assignments take precedence over the built-in ones. */
export function resolveFinancialExportLedgerCategory(typeName: string, assignments: LedgerAssignments): string {
  const key = normalizeLedgerExpenseTypeKey(typeName);
  return assignments.get(key) || FINANCIAL_EXPORT_LEDGER_ASSIGNMENTS.get(key) || OTHER_LEDGER_CATEGORY;
}

export function ledgerCategoryForExpenseTypeName(typeName: string): string {
  return resolveFinancialExportLedgerCategory(typeName, NONE);
}

/** True for a type that is below "Others" only because nobody has assigned it. */
export function isUnallocatedLedgerExpenseType(typeName: string, own: LedgerAssignments): boolean {
  const key = normalizeLedgerExpenseTypeKey(typeName);
  return key !== '' && !own.has(key) && !FINANCIAL_EXPORT_LEDGER_ASSIGNMENTS.has(key);
}
