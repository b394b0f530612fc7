using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Hud.Places;
using Quillfern.Protocol.News;

namespace Quillfern.Game.News;

/// <summary>An article of the paper. A long one scrolls below the head of the page.</summary>
internal sealed class Article : Node
{
    private const float WIDTH = 876;

    /// <param name="close">Called when the player presses the article's button, to close the paper.</param>
    public Article(Announcement news, Vector2 size, Action close)
    {
        Size = size;
        Add(new Shade("#B8935F") { Anchor = Anchors.Top, Y = -24, Size = new Vector2(880, 3) });
        Add(new Shade("#B8935F") { Anchor = Anchors.Top, Y = -68, Size = new Vector2(880, 2) });
        Add(new Label(Text.Key("NEWS_PAPER"), TextLook.DarkBold, 25) { Anchor = Anchors.TopLeft, Position = new Vector2(30, -34), MaxWidth = 500 });
        Add(new Label(AnnouncementItem.DateOf(news), TextLook.Faint, 24) { Anchor = Anchors.TopRight, Position = new Vector2(-30, -35) });

        var page = new Column { Anchor = Anchors.Top, Size = new Vector2(size.X, 0), Padding = new Edges(30, 18, 30, 24), Spacing = 18 };
        if (Pictures.Of(news, new Vector2(WIDTH, 280)) is { } picture) page.Add(picture);
        page.Add(new Label(Text.Key(news.Title), TextLook.DarkBold, 42)
        { Name = "NewsTitle", Size = new Vector2(WIDTH, 0), Wraps = true, Align = Anchors.TopLeft });
        page.Add(new Label(Text.Key(news.Body), TextLook.Read, 26)
        {
            Name = "NewsBody",
            Size = new Vector2(WIDTH, 0),
            Wraps = true,
            LineHeight = 1.45f,
            Align = Anchors.TopLeft,
        });
        page.Add(NewsActions.HasButton(news) ? Lead(news, close) : Quill());
        Add(new ScrollView { Stretch = new Edges(4, 74, 4, 6), Content = { page } });
    }

    /// <summary>Returns the text of the button below an article.</summary>
    public static Text WordFor(Announcement news) => Text.Key(news.ActionText.Length > 0 ? news.ActionText : "OK");

    /// <summary>Returns the picture of an article's button. It is orange if the game doesn't know the colour.</summary>
    public static string PaintOf(Announcement news) =>
        "ui/btn_" + (news.ButtonColour is "Red" or "Blue" or "Grey" or "Naked" or "Green" ? news.ButtonColour.ToLowerInvariant() : "orange");

    private static Node Lead(Announcement news, Action close) => new()
    {
        Size = new Vector2(WIDTH, 116),
        Content =
        {
            new DestinationButton(PaintOf(news), WordFor(news), () => NewsActions.WayOf(news, close), 38)
            { Name = "NewsActionButton", Anchor = Anchors.Right, Size = new Vector2(440, 104) },
        },
    };

    /// <summary>Creates a drawing of a quill, which marks the end of an article without a button.</summary>
    private static Node Quill() => new()
    {
        Size = new Vector2(WIDTH, 130),
        Content =
        {
            new Shade("#B8935F70") { X = -250, Size = new Vector2(360, 2) },
            new Shade("#B8935F70") { X = 250, Size = new Vector2(360, 2) },
            new Image("crests/sign_feather", 84),
        },
    };
}
