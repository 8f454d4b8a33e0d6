import type { ComponentProps, ReactNode } from "react";
import type { TableProps } from "antd";
import { CalendarHeatmap as PlainCalendarHeatmap } from "@/kit/charts/CalendarHeatmap";
import { GraphHighcharts as PlainGraphHighcharts } from "@/kit/charts/GraphHighcharts";
import { AntAlert as PlainAlert } from "@/kit/controls/AntAlert";
import { AntBadge as PlainBadge } from "@/kit/controls/AntBadge";
import { AntCard as PlainCard } from "@/kit/controls/AntCard";
import { AntCheckbox as PlainCheckbox } from "@/kit/controls/AntCheckbox";
import { AntCheckboxGroup as PlainCheckboxGroup } from "@/kit/controls/AntCheckboxGroup";
import { AntCol as PlainCol } from "@/kit/controls/AntCol";
import { AntCollapse as PlainCollapse } from "@/kit/controls/AntCollapse";
import { AntDivider as PlainDivider } from "@/kit/controls/AntDivider";
import { AntDragger as PlainDragger } from "@/kit/controls/AntDragger";
import { AntDrawer as PlainDrawer } from "@/kit/controls/AntDrawer";
import { AntInputPassword as PlainInputPassword } from "@/kit/controls/AntInputPassword";
import { AntModal as PlainModal } from "@/kit/controls/AntModal";
import { AntPagination as PlainPagination } from "@/kit/controls/AntPagination";
import { AntPopover as PlainPopover } from "@/kit/controls/AntPopover";
import { AntProgress as PlainProgress } from "@/kit/controls/AntProgress";
import { AntRadioButton as PlainRadioButton } from "@/kit/controls/AntRadioButton";
import { AntRow as PlainRow } from "@/kit/controls/AntRow";
import { AntSpin as PlainSpin } from "@/kit/controls/AntSpin";
import { AntSteps as PlainSteps } from "@/kit/controls/AntSteps";
import { AntSwitch as PlainSwitch } from "@/kit/controls/AntSwitch";
import { AntTable as PlainTable } from "@/kit/controls/AntTable";
import { AntTabs as PlainTabs } from "@/kit/controls/AntTabs";
import { AntTag as PlainTag } from "@/kit/controls/AntTag";
import { AntTextArea as PlainTextArea } from "@/kit/controls/AntTextArea";
import { AntTimeline as PlainTimeline } from "@/kit/controls/AntTimeline";
import { AntTooltip as PlainTooltip } from "@/kit/controls/AntTooltip";
import { AntUpload as PlainUpload } from "@/kit/controls/AntUpload";
import { SearchInput as PlainSearchInput } from "@/kit/controls/SearchInput";
import { Text as PlainText } from "@/kit/controls/Text";
import { AntRangePicker as PlainRangePicker } from "@/kit/dates/AntRangePicker";
import { SelectWithRangepicker as PlainSelectWithRangepicker } from "@/kit/dates/SelectWithRangepicker";
import { ParameterWithValue as PlainParameterWithValue } from "@/kit/figures/ParameterWithValue";
import { AntTreeSelect as PlainTreeSelect } from "@/kit/filters/AntTreeSelect";
import { DrawerFilter as PlainDrawerFilter } from "@/kit/filters/DrawerFilter";
import { FilterSelectWithSearch as PlainFilterSelectWithSearch } from "@/kit/filters/FilterSelectWithSearch";
import { SelectWithFilter as PlainSelectWithFilter } from "@/kit/filters/SelectWithFilter";
import { AntPasswordModal as PlainPasswordModal } from "./AntPasswordModal";
import { CommonModal as PlainCommonModal } from "./CommonModal";
import { type KitProps, optimizable } from "./optimizable";
import { withInstants } from "./with-instants";

/** Pieces of pages as they are published: with the option that no page sets. */

export const AntAlert = optimizable(PlainAlert);
export const AntBadge = optimizable(PlainBadge);
export const AntCard = optimizable(PlainCard);
export const AntCheckbox = optimizable(PlainCheckbox);
export const AntCheckboxGroup = optimizable(PlainCheckboxGroup);
export const AntCol = optimizable(PlainCol);
export const AntCollapse = optimizable(PlainCollapse);
export const AntDivider = optimizable(PlainDivider);
export const AntDragger = optimizable(PlainDragger);
export const AntDrawer = optimizable(PlainDrawer);
export const AntInputPassword = optimizable(PlainInputPassword);
export const AntModal = optimizable(PlainModal);
export const AntPagination = optimizable(PlainPagination);
export const AntPasswordModal = optimizable(PlainPasswordModal);
export const AntPopover = optimizable(PlainPopover);
export const AntProgress = optimizable(PlainProgress);
export const AntRadioButton = optimizable(PlainRadioButton);
export const AntRangePicker = optimizable(PlainRangePicker);
export const AntRow = optimizable(PlainRow);
export const AntSpin = optimizable(PlainSpin);
export const AntSteps = optimizable(PlainSteps);
export const AntSwitch = optimizable(PlainSwitch);
export const AntTabs = optimizable(PlainTabs);
export const AntTag = optimizable(PlainTag);
export const AntTextArea = optimizable(PlainTextArea);
export const AntTimeline = optimizable(PlainTimeline);
export const AntTooltip = optimizable(PlainTooltip);
export const AntTreeSelect = optimizable(PlainTreeSelect);
export const AntUpload = optimizable(PlainUpload);
export const CalendarHeatmap = optimizable(PlainCalendarHeatmap);
export const CommonModal = optimizable(PlainCommonModal);
export const DrawerFilter = optimizable(withInstants(PlainDrawerFilter));
export const FilterSelectWithSearch = optimizable(withInstants(PlainFilterSelectWithSearch));
export const ParameterWithValue = optimizable(PlainParameterWithValue);
export const SearchInput = optimizable(PlainSearchInput);
export const SelectWithFilter = optimizable(PlainSelectWithFilter);
export const SelectWithRangepicker = optimizable(PlainSelectWithRangepicker);
export const Text = optimizable(PlainText);

export const AntTable = optimizable(PlainTable) as <Row extends object>(
  props: TableProps<Row> & KitProps,
) => ReactNode;

/** It takes the option, too, but has a rule of its own. */
export const GraphHighcharts = PlainGraphHighcharts as new (
  props: ComponentProps<typeof PlainGraphHighcharts> & KitProps,
) => PlainGraphHighcharts;
