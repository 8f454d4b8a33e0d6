import CheckCircleOutlined from "@ant-design/icons/CheckCircleOutlined";
import StopOutlined from "@ant-design/icons/StopOutlined";
import { askFirst } from "./ask-first";

/** Asks before something active is made inactive, or the other way round. */
export function confirmStatus(name: string, isActive: boolean, onOk: () => unknown) {
  const word = isActive ? "Inactive" : "Active";
  const colour = { color: isActive ? "var(--stopped)" : "var(--running)" };
  return askFirst({
    title: (
      <>
        <span style={colour} aria-hidden>
          {isActive ? <StopOutlined /> : <CheckCircleOutlined />}
        </span>{" "}
        {word}
      </>
    ),
    about: name,
    content: (
      <>
        Are you sure you want to make {name} <strong style={colour}>{word}</strong> ?
      </>
    ),
    okText: word,
    isDangerous: isActive,
    onOk,
  });
}
