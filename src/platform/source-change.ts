/**
 * Whether the player has to pause while one source takes the place of another. Android drops the old one at once, and a
 * pause would end the service that lets the app play behind a locked screen: it may not be started again from there.
 */
export const pausesForNextSource = false;
