// Models on stands in a row, far from all else, before a camera of their own. It glides from one to the next, and to
// the parts of one. Stands beside the rectangle that is dragged to turn them.
//
// Its template: Holder with StageCamera and lamps, which goes from stand to stand; Stand, which turns the model; Views,
// whose children are the places and directions from which the parts are seen.
#pragma once

#include "engine/canvas/Touching.h"
#include "game/audiovisual/BaseFocusRotator.h"

namespace game {

class BaseCameraFocus : public Component, public DragListener {
public:
    std::string stage;     // the template's name
    float resolution = 4;  // metres from one stand to the next

    void ChangeItem(int itemNo);
    void MoveToNormalPos();
    void MoveToPartPos(int part);
    void HideAll();
    template<class T> Ref<T> GetModel() { return Stand(std::max(currentSelected, 0))->template GetBelow<T>(true); }

    void DragBegan(const Touch& touch) override;
    void Dragged(const Touch& touch) override;
    void DragEnded(const Touch& touch) override;
    DESCRIBED(BaseCameraFocus)

protected:
    bool IsSeen(int itemNo) const { return currentSelected == itemNo; }
    Ref<Object> Stand(int itemNo);  // made when it is first asked for
    void Frame() override;
    void Destroyed() override;

private:
    struct View {
        Vec3 at;  // from the stand
        Quat turn;
    };
    void Prepare();
    void MoveTo(const View& view);
    Sequence MoveAndRotateC(View to);
    void Place(float holderX, const View& view);
    void HideAllExcept(int first, int second);
    void FitView() const;
    Ref<BaseFocusRotator> Rotator();

    Ref<Object> stageModel, holder, camera;
    std::vector<Ref<Object>> stands;
    View normalView;
    float fieldOfView = 0;
    int lastSelected = -1, currentSelected = -1;
};

}
