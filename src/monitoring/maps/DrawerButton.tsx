import DoubleRightOutlined from "@ant-design/icons/DoubleRightOutlined";
import EnvironmentOutlined from "@ant-design/icons/EnvironmentOutlined";
import UnorderedListOutlined from "@ant-design/icons/UnorderedListOutlined";

interface Props {
  isOpen: boolean;
  isNarrow: boolean;
  onClick(): void;
}

/** Opens and closes the drawer; on a narrow screen that means changing between list and map. */
export function DrawerButton({ isOpen, isNarrow, onClick }: Props) {
  const name = isOpen ? "Map View" : "List View";
  const Icon = !isOpen ? UnorderedListOutlined : isNarrow ? EnvironmentOutlined : DoubleRightOutlined;
  return (
    <button
      type="button"
      className="klvr-button drawer-icon"
      aria-label={name}
      title={name}
      onClick={onClick}
    >
      <Icon aria-hidden /> {isNarrow && name}
    </button>
  );
}
