import fs from "node:fs";
import path from "node:path";
import { expect, test } from "vitest";

/**
 * They look like slips, and stay: others who work on the platform know these parts of the application by these
 * names. A slip that isn't listed gets a better name.
 */
const agreedNames = `
  accessMenuUpdate activityViolance addWorkflowFunc aggrPeriod btsParamFunc callingDatePicker changeStnName
  checkAllDerviredParams checkCustomerTankora checkUserisEndCustomer closeTankoraModal CompDailyReports
  CompDgRunReports convertionTypeRadioData convertSectoHHMM createMntnName createStrData
  criticalKpiGraphFunction DgInIotPages dgSelectChange doPTZControl faultyParamFunc fetchManualRnhr
  filterCardFuncTion filteredThingsByCat filterTableDate FleetMapGoogle FuelTankSnapShotReports getAggrData
  getCurrActpowValue getDailyCatwiseColumns getDetailsCalibData getfaultApi getPcPointFiveDetails
  getPhaseArrayMajor getThingDailyAggrData getTripsCatwiseColumns getWorkorderList getWorkorderValues
  getZohoCusName GraphHighcharts hasCustomerType4 hasOnlyCustomerType4 headerdataFunction isPolilineTrue
  isPomoAvailable isPomoRule isTerVendor latestDataFunc latestRcvd MachineInforeport mainsParamFunc
  makeWiseGraphdata MapGoogle MapGoogleLive minorParamCal offlineTimeOutFunction onDocCheck
  onhandleValuesChange onSelectThingCat onValChange openTankoraModal panelDataFunc payloadAggrDataFunc
  payloadRawDataFunc paymentGatway pcategory QueryStringInUrlGeneric realTimeDrawerFunc renderThingTemplate
  retriveDeviceDebug retriveThingDebug savethingsData secStyle selectFirmApplication SelectWithRangepicker
  siteDataFunc svgString2Image TableListOld thingsDataFunction tinterval tpara vendor1140Features
`
  .trim()
  .split(/\s+/);

const folder = import.meta.dirname;

test("the agreed names are still in use", () => {
  const sources = fs
    .readdirSync(folder, { encoding: "utf8", recursive: true })
    .filter((file) => /(?<!\.test)\.tsx?$/.test(file))
    .map((file) => fs.readFileSync(path.join(folder, file), "utf8"));
  const used = new Set(sources.join("\n").match(new RegExp(`\\b(${agreedNames.join("|")})\\b`, "g")));
  expect(agreedNames.filter((name) => !used.has(name))).toEqual([]);
});
