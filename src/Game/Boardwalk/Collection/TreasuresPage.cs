/*
 * Shows up to three collected items of each kind with the progress in that kind, and below them a
 * picture of the player's board. The constructor settles whose profile it is: m_Others stays null
 * for the user, and that null decides whether stickers appear, where the board's numbers come from
 * and whether the page listens for changes. Another player's page is drawn once. On the user's
 * page only the village is redrawn, while the shelves stay as they were built.
 */
using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.Game.Items;
using Quillfern.GameBase.Core.Events;
using Quillfern.GameBase.Core.Player;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Boardwalk;
using Quillfern.Protocol.Http;
using Quillfern.Protocol.Items;

namespace Quillfern.Game.Boardwalk.Collection;

/// <summary>A page of the profile with the player's pieces, emoticons and board and, for the user, their stickers.</summary>
internal sealed class TreasuresPage : Node
{
    private const float BETWEEN = 16;

    private static readonly Vector2 m_Whole = new(924, 312);

    private readonly Node m_Village = new() { Size = m_Whole, Anchor = Anchors.Bottom };
    private readonly OthersCollection? m_Others;

    public TreasuresPage(PlayerProfile player)
    {
        Stretch = 0;
        var board = HttpRecord.Read<PublicBoard>(player.All);
        // The set drops repeated item numbers and makes each ownership test a single lookup. The
        // piece goes along so that the collection popup can mark it.
        if (!UserManager.Instance.IsUser(player.UserId)) m_Others = new(player.Things.Select(static owned => owned.ItemId).ToHashSet(), board.Piece);
        // Nobody sees the stickers of other players.
        (string Kind, string Name)[] shelves = [(AppearanceTypes.EMOTICON, "EMOTICONS"), (AppearanceTypes.TOKEN, "PIECES")];
        if (m_Others is null) shelves = [.. shelves, (ItemTags.CHAT_STICKER, "STICKERS")];
        // Three shelves are (924 - 32) / 3 = 297.3 wide, two are (924 - 16) / 2 = 454.
        var size = new Vector2((m_Whole.X - BETWEEN * (shelves.Length - 1)) / shelves.Length, m_Whole.Y);
        foreach (var (i, (kind, name)) in shelves.Index()) Add(Shelf(kind, name, size, i * (size.X + BETWEEN)));
        Add(m_Village);
        // The profile supplies another player's level and houses, but the total to compare them
        // with is taken from the user's own board data, and is 0 until that is there.
        if (m_Others is null) ShowOwnVillage();
        else m_Village.Add(Village(board.Number, board.Houses, BoardwalkManager.Instance.BoardwalkData?.TotalUpgrades ?? 0, board.Piece));
    }

    protected override void OnEnable()
    {
        // ShowOwnVillage draws the user's board, so hearing these events on another player's page
        // would replace that player's village.
        if (m_Others is not null) return;
        Hear(BoardwalkEvents.OnDataProcessed, ShowOwnVillage);
        // Houses are built while the board or the reward for a house covers this page. BoardwalkEvents.OnTileUpgraded can't be used here: while
        // it is heard, the rewards are left to the board.
        HearAny(PopupEvents.OnPopupClosed, ShowOwnVillage);
    }

    /// <summary>
    /// Runs from the constructor and again on events, so the old village is cleared first or they
    /// would pile up. Without board data it shows level 1 with 0 of 0 houses.
    /// </summary>
    private void ShowOwnVillage()
    {
        var own = BoardwalkManager.Instance.BoardwalkData;
        m_Village.Clear();
        m_Village.Add(Village(own?.BoardwalkLevel ?? 1, own?.UpgradeProgress ?? 0, own?.TotalUpgrades ?? 0, own?.TokenID ?? 0));
    }

    private Sheet Shelf(string kind, string name, Vector2 size, float x)
    {
        var collection = m_Others is { } others ? new ItemCollection(kind, others.Has) : ItemCollection.OfUser(kind);
        var sheet = new Sheet(() => PopupManager.Instance.Show(new CollectionToSee(kind, m_Others)))
        { Name = name, Size = size, Anchor = Anchors.TopLeft, X = x };
        // Items that belong to every player are shown last, since they say nothing about this player.
        var shown = collection.Items.Where(collection.Has).OrderBy(static item => item.IsEverybodys).Take(3).ToArray();
        // Pictures keep their full size on shelves at least 400 wide; a shelf of 297.3 scales them
        // to about 0.74.
        var scale = Math.Min(1, size.X / 400);
        // The row is centred whatever its length: before scaling, three items stand at -124, 0 and
        // 124, two at -62 and 62, and one at 0. The second is drawn larger.
        for (var i = 0; i < shown.Length; i++)
            sheet.Add(new Image(shown[i].Drawing)
            { Size = new Vector2(i == 1 ? 126 : 104) * scale, Position = new Vector2((i - (shown.Length - 1) / 2f) * 124 * scale, 64) });
        AddProgress(sheet, Text.Key(name), collection.Collected, collection.Items.Count);
        return sheet;
    }

    private static Frame Village(int level, int houses, int whole, int piece)
    {
        var sheet = new Frame("ui/frame_sheet") { Name = "Village", Size = m_Whole };
        // Without the test for a positive total, 0 of 0 houses would count as a finished board.
        sheet.Add(new Image(BoardLook.MedalOf(level, whole > 0 && houses == whole), 160) { Y = 68 });
        foreach (var (house, x) in (ReadOnlySpan<(string, float)>)[("blue", -250), ("red", -150), ("green", 150), ("yellow", 250)])
            sheet.Add(new Image("board/house_" + house, 110) { Position = new Vector2(x, 50) });
        // The player's current piece stands in front of the houses.
        sheet.Add(new Image(BoardwalkManager.PictureOf(piece)) { Name = "Piece", Size = new Vector2(112), Position = new Vector2(-64, 43) });
        AddProgress(sheet, Text.Key("VILLAGE_ON_BOARD_X", ("LEVEL", $"{level}")), houses, whole);
        return sheet;
    }

    /// <summary>
    /// Takes its widths from the sheet, so the sheet's Size must be set before the call.
    /// </summary>
    private static void AddProgress(Node sheet, Text name, int done, int all)
    {
        var bar = new ProgressBar(sheet.Size.X - 70) { Y = -122, ShowsText = false };
        bar.SetProgress(done, all);
        sheet.Add(new Label(name, TextLook.DarkBold, 30) { Y = -30, MaxWidth = sheet.Size.X - 60 });
        sheet.Add(new Label(Text.Key("X_OF_Y", ("X", $"{done}"), ("Y", $"{all}")), TextLook.Faint, 24)
        { Name = "Progress", Y = -74, MaxWidth = sheet.Size.X - 60 });
        sheet.Add(bar);
    }
}
