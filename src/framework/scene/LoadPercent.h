#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <vector>

/// How far something is, for a loading view to show. Parts of the work report on branches, whose progress counts in the
/// whole by their weight.
class LoadPercent
{
public:
    struct PerData
    {
        float mTime = 0; // seconds a fixed wait still takes
        std::string key; // the phase
        std::string dec; // what is being done
        float pre = 0;   // from 0 to 1
    };

    LoadPercent() = default;
    LoadPercent(const LoadPercent&) = delete;

    /// Sets the progress; an empty description leaves the one that is shown.
    void GoOn(float per, const std::string& dec = {}, float time = 0);
    /// The same by steps, each a hundredth unless SetTimece says otherwise.
    void GoOn(const std::string& dec, int32_t steps);
    void Reset(const std::string& dec = {}) { GoOn(0, dec); }
    /// Names the phase here and in all above; the description is replaced.
    void SetKD(const std::string& key, const std::string& dec = {});
    /// One step for each of that many items.
    void SetTimece(int32_t count);
    void SetError(const std::string& error);
    void Over(const std::string& dec = {}, int32_t errorNum = 0, const std::string& errorDec = {});

    /// A part that counts for `share` of what is left here, or of the whole when `absolute`. It must not outlive this.
    std::unique_ptr<LoadPercent> CreateBranch(float share, bool absolute = false);
    /// So many that split such a share equally.
    std::vector<std::unique_ptr<LoadPercent>> CreateBranchs(int32_t count, float share, bool absolute = false);

    /// For work that nobody watches: one for all of it, which begins anew with each call.
    static LoadPercent& GetNonePrecent();

    const PerData& GetPercent() const { return mPerDatas; }

    std::function<void(LoadPercent&)> OnOver;
    bool IsOver = false;
    int32_t ErrorNum = 0;
    std::string ErrorDec; // a line for each

private:
    void AddError(int32_t count, const std::string& text);

    float mRelativePer = 1; // weight in the parent
    float mNextPer = 0.01f;
    LoadPercent* mParent = nullptr;
    PerData mPerDatas;
};
