import * as platform from "@/data/endpoints/production";
import { ProductionEntityType } from "@/data/records";

/** In the order of the tabs. */
export const kindNames = ["circuit", "composite", "product", "sensor"] as const;
export type Kind = (typeof kindNames)[number];

/** Everything in which the four kinds of produced items differ by a code or a word. */
export const itemKinds = {
  circuit: {
    entity_type: ProductionEntityType.circuit,
    folder: "circuits",
    list: "circuits",
    types: "circuit_types",
    add: platform.addCircuit,
    edit: platform.editCircuit,
    remove: platform.deleteCircuit,
    tab: "Circuits",
    word: "Circuit",
    numberName: "Circuit No.",
    typePrompt: "Please select circuit type",
    typeMissing: "Please select the type of circuit",
    deleteQuestion: "Are you sure delete this circuit?",
    deletedWord: "Circuit",
  },
  composite: {
    entity_type: ProductionEntityType.composite,
    folder: "composites",
    list: "composite_items",
    types: "composite_item_types",
    add: platform.addCompositeItem,
    edit: platform.editCompositeItem,
    remove: platform.deleteCompositeItem,
    tab: "Composites",
    word: "Composite",
    numberName: "QR code",
    typePrompt: "Please select composite item type",
    typeMissing: "Please select the type of composite item",
    deleteQuestion: "Are you sure delete this Composite Item?",
    deletedWord: "Composite item",
  },
  product: {
    entity_type: ProductionEntityType.product,
    folder: "products",
    list: "products",
    types: "product_types",
    add: platform.addProduct,
    edit: platform.editProduct,
    remove: platform.deleteProductItem,
    tab: "Products",
    word: "Product",
    numberName: "QR code",
    typePrompt: "Please select product type",
    typeMissing: "Please select the type of product",
    deleteQuestion: "Are you sure delete this product?",
    deletedWord: "Product",
  },
  sensor: {
    entity_type: ProductionEntityType.sensor,
    folder: "sensors",
    list: "sensors",
    types: "sensor_types",
    add: platform.addSensor,
    edit: platform.editSensor,
    remove: platform.deleteSensor,
    tab: "Sensors",
    word: "Sensor",
    numberName: "Serial No.",
    typePrompt: "Please select composite item type",
    typeMissing: "Please select the type of composite item",
    deleteQuestion: "Are you sure delete this sensor?",
    deletedWord: "Sensor",
  },
} as const;

export const kindOfEntity = (entity_type: number | undefined) =>
  kindNames.find((kind) => itemKinds[kind].entity_type === entity_type);

export const byKind = <Value>(valueOf: (kind: Kind) => Value) =>
  Object.fromEntries(kindNames.map((kind) => [kind, valueOf(kind)])) as Record<Kind, Value>;

export const ProductTypeId = { withSdCard: 6, infra: 11, care: 51 } as const;

/** These products are recorded by their model, and get their QR code from the platform. */
export const isModelBased = (type_id: number | undefined) =>
  [1, 60, ProductTypeId.care, ProductTypeId.infra].some((id) => id === type_id);
