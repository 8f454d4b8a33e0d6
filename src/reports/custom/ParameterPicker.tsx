import { useState } from "react";
import FileSearchOutlined from "@ant-design/icons/FileSearchOutlined";
import { matches } from "@/data/searching";
import { AntButton } from "@/kit/controls/AntButton";
import { AntDrawer } from "@/kit/controls/AntDrawer";
import { AntModal } from "@/kit/controls/AntModal";
import { SearchInput } from "@/kit/controls/SearchInput";
import { EmptyPicture } from "@/kit/feedback/EmptyPicture";
import { Problem } from "../framework/ControlGroup";
import { ParameterBoxes, type ParameterBoxesProps, SelectAll } from "../framework/ParameterBoxes";

interface Props extends ParameterBoxesProps {
  visible: boolean;
  onClose(): void;
}

const NARROWEST_DRAWER = 720;

const NothingFound = () => (
  <div className="parameter-picker-nothing">
    <EmptyPicture>
      <FileSearchOutlined />
    </EmptyPicture>
    <p>Sorry, we could not able to find your search.</p>
    <p>
      We would suggest you to try <b>search using a different keyword.</b>
    </p>
  </div>
);

/** The whole list, with a search. It works on a copy until "Ok": each opening needs another `key`. */
export function ParameterPicker({ visible, options, chosen: first, onChange, onClose }: Props) {
  const [chosen, setChosen] = useState(first);
  const [search, setSearch] = useState("");
  const found = options.filter(({ label }) => matches(label, search));
  const confirm = () => {
    onChange(chosen);
    onClose();
  };
  const frame = {
    visible,
    title: "Choose your parameters",
    footer: (
      <div className="custom-report-buttons">
        <AntButton type="primary" onClick={confirm}>
          Ok
        </AntButton>
      </div>
    ),
    children: (
      <div className="parameter-picker">
        <div className="parameter-picker-head">
          {chosen.length > 0 ? (
            <p>Selected Parameters: {chosen.length}</p>
          ) : (
            <Problem>Please select parameters!</Problem>
          )}
          <SearchInput width={145} value={search} onSearch={setSearch} />
        </div>
        {search ? (
          <output>{`Showing ${found.length} parameters out of ${options.length} parameters for Keyword '${search}'`}</output>
        ) : (
          <SelectAll text="Select all" options={options} chosen={chosen} onChange={setChosen} />
        )}
        {found.length > 0 ? (
          <ParameterBoxes options={found} chosen={chosen} onChange={setChosen} />
        ) : (
          <NothingFound />
        )}
      </div>
    ),
  };
  return window.innerWidth < NARROWEST_DRAWER ? (
    <AntModal {...frame} className="parameter-picker-modal" centered onCancel={() => onClose()} />
  ) : (
    <AntDrawer {...frame} width={567} onClose={() => onClose()} />
  );
}
