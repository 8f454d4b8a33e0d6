/** What the service of the display boards speaks. It knows an industry by its customer id, and asks for no sign-in. */
export const DISPLAY_BOARD_NAMESPACE = "industrial-dmd";

/** Characters that a board can show. */
export const LONGEST_BOARD_MESSAGE = 400;

export const BoardMessage = {
  getCurrent: "get_current_message",
  current: "update_current_message",
  send: "send_message",
  sent: "send_message_response",
} as const;

export interface DisplayBoardRecord {
  /** Line breaks may be written as backslash and "n". */
  current_message?: string;
  /** 0 as long as nothing was ever sent. */
  sent_at?: number;
}

export interface BoardRequest {
  industry_id: number;
  message?: string;
}

export interface BoardAnswer {
  status?: string;
  message?: string;
}

export interface ReceivedFromBoard {
  [BoardMessage.current]: DisplayBoardRecord;
  [BoardMessage.sent]: BoardAnswer;
}
