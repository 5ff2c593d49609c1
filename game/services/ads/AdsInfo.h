#pragma once
// What the staff's windows say about the screen, and about who may be shown which adverts.
#include <string>

namespace AdsInfo {
std::string ScreenInfo();
std::string AdsVideos();  // the networks, and the score of those who never buy
std::string VideoAdInfo();
std::string AdInfo();
std::string NoAdsInfo();               // the offer to buy them off
std::string getAdsInfoWindowString();  // all of it
}  // namespace AdsInfo
