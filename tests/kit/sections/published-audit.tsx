/*
 * Shows the published audit kit in three pieces: a percentage ring, an audit being edited and one
 * that carries a review form. The form descriptions are plain data built once at module load by
 * auditForm, so the two audits differ by their props alone.
 */
import type { FormDescription } from "@/data/records/forms";
import { Audit } from "@/kit/published/audit/Audit";
import { PercentageCircle } from "@/kit/published/audit/PercentageCircle";
import { item } from "../form-item";
import { Piece, Pieces } from "../Piece";

/**
 * Merges the field objects from left to right into a fresh object, so a key given twice keeps its
 * last value and saveButton is not changed by being shared between forms.
 */
const auditForm = (...fields: object[]): FormDescription => ({
  Form: { compo: "Form", props: { layout: "vertical" }, child: Object.assign({}, ...fields) },
});
const saveButton = { save: { compo: "Button", props: { htmlType: "submit" }, child: "Save" } };
/**
 * The condition of the second form joins the section key with the name given to item, "fuel_kind",
 * not with the object key "fuel". Renaming either part means changing show_when too.
 */
const sections = [
  {
    key: "inspection_info",
    name: "Inspection info",
    forms: [
      {
        type: "form" as const,
        config: auditForm(
          { who: item("inspector", "Inspector", "Input"), fuel: item("fuel_kind", "Fuel", "Input") },
          saveButton,
        ),
      },
      {
        type: "form" as const,
        show_when: '"{{inspection_info.fuel_kind}}" == "gas"',
        config: auditForm({ valve: item("valve", "Gas valve", "Input") }, saveButton),
      },
    ],
  },
  {
    key: "emissions",
    name: "Emissions of CO<sub>2</sub>",
    forms: [
      { type: "form" as const, config: auditForm({ level: item("level", "Level", "Input") }, saveButton) },
    ],
  },
];

export default function PublishedAudit() {
  return (
    <Pieces>
      <Piece name="PercentageCircle">
        <PercentageCircle progress={66} />
      </Piece>
      <Piece name="Audit, edited" wide>
        <Audit edit config={sections} />
      </Piece>
      <Piece name="Audit, reviewed" wide>
        <Audit
          config={[{ key: "inspection_summary", name: "Summary" }]}
          review_form_config={{
            review_form_config: auditForm({ note: item("note", "Remarks", "Input.TextArea") }),
          }}
        />
      </Piece>
    </Pieces>
  );
}
