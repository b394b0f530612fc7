using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.Game.Core.Player;
using Quillfern.Game.Profiles;
using Quillfern.Game.Ui;
using Quillfern.Protocol.Community;
using Quillfern.Protocol.Http;

namespace Quillfern.Game.Community;

/// <summary>A player's club in his profile, and what he has brought home from its last fair. Opens its house.</summary>
internal sealed class ClubSheet : Node
{
    private const float MOST = 276;

    public ClubSheet(PlayerProfile profile)
    {
        Stretch = 0;
        var id = profile.All.Member("user").Int("teamId", -1);
        var club = id > 0 ? HttpRecord.Read<ClubOfPlayer>(profile.All.Member("user")) : new();
        var isOwn = profile.UserId == UserManager.Instance.Information.UserID;
        var (hasClub, hasChest) = (id > 0, club.LastTier.Length > 0);
        Add(new Sheet(() => Open(id, isOwn))
        {
            Name = "ClubSheet",
            Stretch = 0,
            Interactable = hasClub || isOwn,
            Content =
            {
                new CommunityBadgeView(88, club.Badge) { Anchor = Anchors.Left, Pivot = Anchors.Centre, X = 66 },
                new Label(hasClub ? club.Name : Text.Key("NO_CLUB_YET"), TextLook.DarkBold, 29)
                { Anchor = Anchors.Left, Position = new Vector2(146, hasChest ? 32 : hasClub ? 18 : 0), MaxWidth = MOST },
                hasClub ? new Label(Text.Key("PLACE_X_THIS_WEEK", ("PLACE", $"{club.Rank}")), TextLook.Faint, 22)
                { Anchor = Anchors.Left, Position = new Vector2(146, hasChest ? -2 : -20), MaxWidth = MOST } : new Node(),
                hasChest ? new Row
                {
                    Spacing = 8,
                    Anchor = Anchors.Left,
                    Position = new Vector2(146, -35),
                    Content =
                    {
                        new Image(Fair.ChestOf(club.LastTier), 38),
                        new Label(Text.Key("CHEST_X_LAST_WEEK", ("NAME", Text.Key("CHEST_CLUB_" + club.LastTier.ToUpperInvariant()))), TextLook.DarkBold, 20)
                        { MaxWidth = MOST - 46, Wraps = true, PrefersOneLine = true, LineHeight = 1 },
                    },
                } : new Node(),
            },
        });
    }

    private static void Open(int id, bool isOwn)
    {
        if (isOwn) CommunityPopups.Open();
        else PopupManager.Instance.Show(new CommunityToSee(id));
    }
}
