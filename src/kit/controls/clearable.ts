interface Clearing {
  tabIndex?: number;
}

/**
 * Whoever types, presses Tab and types on would be on the clear button: the first blank would take the last
 * entry away again. So Tab passes it by.
 */
export const clearable = <Config extends Clearing>(allowClear: boolean | Config | undefined) =>
  allowClear && { tabIndex: -1, ...(allowClear !== true && allowClear) };
