/*
 * Serves the message boards of industries on a socket namespace of their own. Asking for the
 * current message also subscribes the socket to that industry's room. A new message is checked,
 * stored, confirmed to its sender and then sent to the room. Messages live in memory, one for each
 * industry, and the newest replaces the one before.
 */
import type { Server } from "socket.io";
import {
  BoardMessage,
  DISPLAY_BOARD_NAMESPACE,
  LONGEST_BOARD_MESSAGE,
  type BoardAnswer,
  type BoardRequest,
  type DisplayBoardRecord,
} from "@/data/socket/display-board";
import { customerOf } from "./customers";
import { failure } from "./replies";
import { listen } from "./socket-messages";
import { now } from "./world/clock";

/**
 * Gives the first reason against a message, or undefined if there is none. A missing industry is
 * looked up as 0. A message of exactly the greatest length still fits.
 */
function obstacleTo({ industry_id = 0, message }: Partial<BoardRequest>): string | undefined {
  if (!customerOf(industry_id)?.features.includes("DDS:DDS")) return "This industry has no display board.";
  if (typeof message !== "string") return "The message is missing.";
  return message.length > LONGEST_BOARD_MESSAGE ? "The message is too long for the board." : undefined;
}

/** One board for each industry; who has asked for its message hears of every new one. */
export function serveDisplayBoards(io: Server) {
  const boards = new Map<string, DisplayBoardRecord>();
  // An industry without a message gets an empty one with time 0, so clients can read the same
  // shape in both cases.
  const recordOf = (industry: string) =>
    JSON.stringify(boards.get(industry) ?? { current_message: "", sent_at: 0 });
  const service = io.of(`/${DISPLAY_BOARD_NAMESPACE}`);

  service.on("connection", (socket) => {
    const answer = (reply: BoardAnswer) => socket.emit(BoardMessage.sent, JSON.stringify(reply));

    listen<BoardRequest>(socket, BoardMessage.getCurrent, ({ industry_id }) => {
      // Ids become strings for the room and the map alike, so 7 and "7" mean the same board.
      socket.join(String(industry_id));
      socket.emit(BoardMessage.current, recordOf(String(industry_id)));
    });

    listen<BoardRequest>(socket, BoardMessage.send, (request) => {
      const obstacle = obstacleTo(request);
      if (obstacle) return answer(failure(obstacle));
      const industry = String(request.industry_id);
      // Stored before the broadcast, because recordOf reads the map. The sender hears the
      // broadcast too if it has asked for this board before.
      boards.set(industry, { current_message: request.message, sent_at: now() });
      answer({ status: "success", message: "Message sent successfully." });
      service.to(industry).emit(BoardMessage.current, recordOf(industry));
    });
  });
}
