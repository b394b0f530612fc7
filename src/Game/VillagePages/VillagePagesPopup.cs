using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Core.Configuration;
using Quillfern.GameBase.Core.Lifecycle;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.VillagePages;

namespace Quillfern.Game.VillagePages;

/// <summary>Three pages about the village, which open in the browser. The first look at one of them brings a gift.</summary>
public sealed class VillagePagesPopup : BasePopup
{
    private static long Gift => VillagePagesManager.Instance.Gift;

    protected override IEnumerable<IEvent> Follows => [VillagePagesManager.Instance.Changed];

    protected override Node Build() => new PopupPanel(Text.Key("SOCIAL_MEDIA_FOLLOW_LIKE_US"), Hide)
    {
        Size = new Vector2(1080, 0),
        Y = -56,
        IsFromPembrik = true,
        Content =
        {
            new Column
            {
                Padding = new Edges(72, 108, 72, 48),
                Spacing = 30,
                Content =
                {
                    new Label(Text.Key("SOCIAL_MEDIA_KEEP_UP_TO_DATE"), TextLook.DarkBold, 34)
                    { Size = new Vector2(860, 0), Wraps = true, Align = Anchors.Centre },
                    new Showpiece(new Vector2(936, 200), new Image("icons/heart", 150) { Position = new Vector2(-250, 0) })
                    {
                        Active = Gift > 0,
                        Content =
                        {
                            new Label(Amounts.Written(Gift), TextLook.Hero, 96) { Name = "Gift", Position = new Vector2(110, 24), MaxWidth = 500 },
                            new Label(Text.Key("FOR_FIRST_LOOK"), TextLook.Light, 28) { Position = new Vector2(110, -52), MaxWidth = 500 },
                        },
                    },
                    new Row
                    {
                        Spacing = 24,
                        Content = { Pages },
                    },
                    new Label(Text.Key("PAGES_IN_BROWSER"), TextLook.Faint, 24)
                    {
                        Active = ApplicationManager.Instance.Config.IsOnThisMachine,
                        Size = new Vector2(860, 0),
                        Wraps = true,
                        Align = Anchors.Centre,
                    },
                },
            },
        },
    };

    /// <summary>The village's pages. Servers without them may have pages in social networks instead.</summary>
    private static Sheet[] Pages =>
        DataPairManager.Instance is var pairs && pairs.HasKey(VillagePageSettings.FACEBOOK) && !pairs.HasKey(VillagePageSettings.WEEK)
            ?
            [
                Page("icons/heart", "Facebook", VillagePageSettings.FACEBOOK),
                Page("icons/heart", "Instagram", VillagePageSettings.INSTAGRAM),
                Page("icons/heart", "Twitter", VillagePageSettings.TWITTER),
            ]
            :
            [
                Page("icons/calendar", Text.Key("PAGE_WEEK"), VillagePageSettings.WEEK),
                Page("icons/megaphone", Text.Key("NEWS_PAPER"), VillagePageSettings.PAPER),
                Page("icons/podium", Text.Key("PAGE_BEST"), VillagePageSettings.BEST),
            ];

    private static Sheet Page(string icon, Text title, string address) => new(() => VillagePagesManager.Instance.Open(address))
    {
        Name = address,
        Size = new Vector2(296, 216),
        Content =
        {
            new Image(icon, 104) { Y = 36 },
            new Label(title, TextLook.DarkBold, 28)
            { Y = -64, Size = new Vector2(264, 70), Wraps = true, PrefersOneLine = true, Align = Anchors.Centre, LineHeight = 1.1f },
        },
    };
}
