using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.Game.ChipStatus;
using Quillfern.Game.Friends;
using Quillfern.Game.Items;
using Quillfern.Game.Members;
using Quillfern.Game.Shop;
using Quillfern.GameBase;
using Quillfern.GameBase.Core.Clock;
using Quillfern.GameBase.Core.Events;
using Quillfern.GameBase.Core.Player;
using Quillfern.GameBase.Net.Pictures;
using Quillfern.GameBase.Ui;

namespace Quillfern.Game.Profiles;

/// <summary>
/// The left side of every profile, with face, name and chips. What is below them differs between the user's own profile and the profiles of
/// other players.
/// </summary>
internal sealed class ProfileAbout : Frame
{
    private const float WIDTH = 360, FACE = 264;

    private readonly Label m_Name;
    private readonly bool m_IsOwn;

    public ProfileAbout(PlayerProfile profile, Node end) : base("ui/frame_sheet")
    {
        var isOwn = m_IsOwn = UserManager.Instance.IsUser(profile.UserId);
        // As at the player's own seat, chips that they have brought to a table still count.
        var tier = (isOwn ? ChipStatusManager.Instance.CurrentClientChipStatus : null) ?? ChipStatusTier.Of(profile.Chips);
        var badge = new ChipStatusBadge(tier);
        var chips = isOwn
            ? new PopupChipCounter(308) { Press = static () => PopupManager.Instance.Show(new ShopVisit(ShopProductCurrencyType.Chips)) }
            : ChipsOf(profile);
        chips.Position = new Vector2(badge.Active ? -4 : 12, -48);
        if (badge.Active) chips.LeaveRoom(44);
        Size = new Vector2(408, 732);
        Add(new Image("fx/rays", 380) { Y = 218, Alpha = 0.35f, Tint = FriendsManager.Instance.IsFriend((int)profile.UserId) ? "#5FA84E" : "#F2C264" });
        var border = new ChipStatusBorder(tier, FACE);
        Add(isOwn ? new OwnFaceButton(FACE, border) { Y = 218 } : new Face(profile.UserId, profile.Avatar, FACE)
        {
            Y = 218,
            IsAway = MuteList.Instance.IsPlayerMuted(profile.UserId),
            Content = { border },
        });
        Add(new Node { Y = 218, Content = { Features.Bring(feature => feature.OnPortraitOf(profile)).ToArray() } });
        Add(new RemotePicture(profile.Flag) { Size = new Vector2(66, 0), Position = new Vector2(92, 296) });
        Add(new LevelMark(90, profile.Level) { Position = new Vector2(82, 147) });
        Add(m_Name = new Label(profile.Name, TextLook.DarkBold, 38)
        { Name = "PlayerName", Y = 52, MaxWidth = isOwn ? WIDTH - 120 : WIDTH });
        if (isOwn)
            Add(new RoundButton("ui/btn_round_naked", "icons/pencil", PopupManager.Instance.Show<ChangeNamePopup>, 56)
            {
                Name = "ChangeNameButton",
                Position = new Vector2(162, 52),
            });
        if (profile.CreationDate > 0)
            Add(new Label(Text.Key("AT_THE_TABLES_SINCE", ("DATE", SinceOf(profile))), TextLook.Faint, 22) { Y = 12, MaxWidth = WIDTH });
        Add(chips);
        badge.Position = chips.Position + new Vector2(148, 4);
        Add(badge);
        // Added last, so that its balloons appear above the chips.
        Add(end);
    }

    protected override void OnCreate() => Hear(UserEvents.OnNameChanged, FollowName);

    private void FollowName(long userId, string name)
    {
        if (m_IsOwn && UserManager.Instance.IsUser(userId)) m_Name.Text = name;
    }

    private static CurrencyCounter ChipsOf(PlayerProfile profile)
    {
        var chips = new CurrencyCounter("icons/chips", 308) { Name = "PlayerChips" };
        chips.Show(profile.Chips);
        return chips;
    }

    private static Text SinceOf(PlayerProfile profile) =>
        Times.Date(PlayerDays.ClockAt(profile.CreationDate));
}
