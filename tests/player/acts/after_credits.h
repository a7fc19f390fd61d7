#pragma once

class Session;

// From the title back to the title, with the cleared game in that slot: what opens only after the credits, and what
// would spoil the story's balance. The player walks the easiest hard way, changes a job, and is then beaten on the
// hardest way.
void PlayAfterCredits(Session& session, int slot);
