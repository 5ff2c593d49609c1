#pragma once

void DealCardPacks(bool deal);  // off in all tests, unless they switch it on
