using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.Game.Tables;

namespace Quillfern.Game.Community;

/// <summary>Calls the whole club to a table with one press.</summary>
internal sealed class ClubCallRow : Frame
{
    private ClubCallRow(string name, BaseGame game) : base("ui/frame_row")
    {
        Size = new Vector2(0, 120);
        var hasCalled = CommunityTalk.Instance.HasCalled;
        Button? call = null;
        Add(new CommunityBadgeView(84, CommunityManager.Instance.UserCommunity?.Badge) { Anchor = Anchors.Left, Pivot = Anchors.Centre, X = 66 });
        Add(new Label(name, TextLook.Plain, 28) { Pivot = Anchors.Left, Position = new Vector2(-150, 18), MaxWidth = 230 });
        Add(new Label(Text.Key("THE_WHOLE_CLUB"), TextLook.Soft, 22) { Pivot = Anchors.Left, Position = new Vector2(-150, -20), MaxWidth = 240 });
        Add(call = new Button("ui/btn_blue_small", Text.Key(hasCalled ? "INVITED" : "CALL_TO_TABLE"), () =>
        {
            CommunityTalk.Instance.CallToTable(game);
            if (CommunityTalk.Instance.HasCalled) (call!.Interactable, call.Text) = (false, Text.Key("INVITED"));
        }, 28)
        { Name = "CallClubButton", Size = new Vector2(156, 76), X = 184, Interactable = !hasCalled });
    }

    /// <summary>Null without a club.</summary>
    public static Node? For(BaseGame game) => CommunityManager.Instance.UserCommunity is { } club ? new ClubCallRow(club.Name, game) : null;
}
