import { expect, test } from "vitest";
import source from "./component-kit-index?raw";

const names = `
  ActivityPanel AddPopover AntAlert AntBadge AntButton AntCard AntCheckbox AntCheckboxGroup
  AntCol AntCollapse AntConfirmModal AntContent AntDivider AntDragger AntDrawer
  AntDrawerWithSearch AntDropdown AntFooter AntHeader AntInfoModal AntInput AntInputNumber
  AntInputPassword AntInputSearch AntLayout AntList AntListItem AntMenu AntMenuItem
  AntMenuItemGroup AntMessage AntModal AntNotification AntOption AntPagination AntPanel
  AntPasswordModal AntPopconfirm AntPopover AntProgress AntRadio AntRadioButton AntRadioGroup
  AntRangePicker AntRate AntRow AntSelect AntSider AntSlider AntSpin AntSteps AntStepsItem
  AntSubMenu AntSwitch AntTabPane AntTable AntTabs AntTag AntTextArea AntTimeline AntTimelineItem
  AntTooltip AntTree AntTreeSelect AntUpload Audit ButtonGenerator CalendarHeatmap CardView
  ColorPicker CommonModal ControlButton ControlPanelIcon CustomUiButton DownloadModal
  DrawerFilter Filter FilterSelect FilterSelectWithSearch FlipMeter FormController FuelLevel
  GraphHighcharts GraphWithCard HtmlTable InputPhone Kpis ListView Loading MapGoogle
  MobileFilterBox NoDataComponent OkCloseFooter PanelComponent ParameterWithValue
  PercentageCircle Report ReportController SearchDropdown SearchInput SelectWithFilter
  SelectWithRangepicker SvgIcon TableList TableListOld Text TwinTabs WaterFallGraph`;

test("others find every piece under its name, and nothing else", () => {
  // Loading the whole kit would take longer than all other tests of a file.
  const exported = [...source.matchAll(/^export \{ (\w+) \}/gm)].map(([, name]) => name);
  expect(exported).toEqual(names.trim().split(/\s+/));
});
