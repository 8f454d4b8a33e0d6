/** Windows narrower than this get the phone's layouts. Style sheets say `@media (--phone)`. */
export const PHONE_WIDTH = 576;

export const isPhone = (width = window.innerWidth) => width < PHONE_WIDTH;

/** For the few choices that count a window of exactly that width as a phone's. */
export const isWiderThanPhone = (width = window.innerWidth) => width > PHONE_WIDTH;

/** Windows from this width on have room for things side by side; a tablet's 1024 px haven't. Style sheets say `@media (--desk)`. */
export const DESK_WIDTH = 1025;

export const isDesk = (width = window.innerWidth) => width >= DESK_WIDTH;

/** For the few pages on which a tablet's 1024 px are wide already. Style sheets say `@media (--tablet-or-desk)`. */
export const TABLET_WIDTH = 1024;

export const isTabletOrDesk = (width = window.innerWidth) => width >= TABLET_WIDTH;
