using Quillfern.Engine.Gallery;
using Quillfern.Game.Friends;
using Quillfern.Game.Hud.Places;
using Quillfern.Game.Notices;

namespace Quillfern.Game.Community;

public sealed class CommunityFeature : Feature
{
    public override void Begin()
    {
        CommunityLetters.AddTo(ServerNotices.Instance);
        _ = CommunityManager.Instance;
        _ = CommunityTalk.Instance;
        GameInvites.Instance.Groups.Add(ClubCallRow.For);
    }

    public override IEnumerable<BaseHUDButton> InLobby => [new CommunityHUDButton { Place = HudPlace.Club }];

    public override IReadOnlyList<Exhibit> Exhibits => CommunityExhibits.All;
}
