#pragma once

class Label;

bool IsPayable(int price);               // there is something to pay, and the party has the money
void ShowPrice(Label* text, int price);  // a hyphen when there is nothing to pay, red when the money is short
