#pragma once

class Session;

// Each starts and ends on the guild's first screen.

void SettleQuests(Session& session);  // reports what is done and takes what is offered
void ChooseSubJobs(Session& session);
void Train(Session& session);
void ChangeHerosJob(Session& session);  // to the last one that has opened
