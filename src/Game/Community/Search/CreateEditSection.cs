using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.Game.Shop;
using Quillfern.GameBase.Core.Player;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Chat;
using Quillfern.Protocol.Community;

namespace Quillfern.Game.Community;

/// <summary>Edits a club's badge, description and conditions. The name can only be chosen when the club is founded.</summary>
internal sealed class CreateEditSection : Node
{
    private const int LONGEST_DESCRIPTION = 200;

    private static readonly long[] m_Chips =
        [0, 10_000, 50_000, 100_000, 500_000, 1_000_000, 5_000_000, 10_000_000, 50_000_000, 100_000_000, 500_000_000, 1_000_000_000];

    private readonly bool m_IsNew;
    private readonly Action m_Done;
    private readonly CommunityPlan m_Plan;
    private readonly CommunityData? m_Old;
    private readonly BadgeSewing m_Sewing;
    private readonly TextField m_Name, m_About;
    private readonly Label m_Place = new("", TextLook.Faint, 26) { Pivot = Anchors.Right, X = 276, MaxWidth = 300 };
    private readonly Button m_Save;

    /// <param name="done">Called when the server has answered all changes to a club. A new club opens by itself.</param>
    public CreateEditSection(bool isNew, Action done)
    {
        var (manager, club) = (CommunityManager.Instance, isNew ? null : CommunityManager.Instance.UserCommunity);
        (m_IsNew, m_Done, m_Old) = (isNew, done, club);
        m_Plan = isNew ? Drafts.Instance.Of(Begin) : Begin();
        m_Sewing = new BadgeSewing(m_Plan.Badge) { Position = new Vector2(-362, -10) };
        m_Name = new TextField(Text.Key("CLUB_NAME_LENGTH"))
        {
            Name = "NewClubName",
            Size = new Vector2(688, 80),
            Position = new Vector2(328, 292),
            Limit = ClubNames.LONGEST,
            Takes = PlainText.Takes,
            Value = m_Plan.Name,
            Interactable = isNew,
        };
        m_About = new TextField(Text.Key("CLUB_ABOUT_HINT"), type: 26)
        {
            Name = "NewClubAbout",
            Size = new Vector2(688, 80),
            Position = new Vector2(328, 162),
            Limit = LONGEST_DESCRIPTION,
            Takes = PlainText.Takes,
            Value = m_Plan.Description,
        };
        m_Save = new Button("ui/btn_orange", Text.Key(isNew ? "CREATE" : "SAVE"), Save, 42)
        { Name = "SaveClubButton", Size = new Vector2(400, 112), Position = new Vector2(472, -334) };
        m_Name.Changed += _ => Judge();
        m_About.Changed += _ => Judge();
        m_Sewing.Changed += Judge;
        var kinds = new OptionsSlider(688, [.. Enum.GetValues<CommunityType>().Select(CommunitySearchItem.KindOf)])
        { Name = "ClubKinds", Position = new Vector2(328, 62) };
        kinds.SetAsSelected((int)m_Plan.Type, animated: false);
        kinds.OnSelectedSliderOptionIndexChanged += chosen =>
        {
            m_Plan.Type = (CommunityType)chosen;
            Judge();
        };
        Add(
            m_Sewing, m_Name, m_About, kinds,
            Heading("CLUB_NAME", 350),
            Heading("CLUB_ABOUT", 220),
            Place(),
            new StepRow("icons/star", "CLUB_LEVEL", () => m_Plan.MinimumLevel, NextLevel, level =>
            {
                m_Plan.MinimumLevel = (int)level;
                Judge();
            })
            { Name = "LevelRow", Position = new Vector2(328, -116) },
            new StepRow("icons/chips", "CLUB_CHIPS", () => m_Plan.MinimumChips, NextChips, chips =>
            {
                m_Plan.MinimumChips = chips;
                Judge();
            }, static chips => chips == 0 ? Text.Key("ANY_CHIPS") : Amounts.ShortFormatNumberRichText(chips))
            { Name = "ChipsRow", Position = new Vector2(328, -202) },
            m_Save);
        if (isNew) Add(PriceTag());
        Judge();
        if (isNew && CommunityManager.Founding is { } founding) _ = m_Save.Locked(() => founding);

        CommunityPlan Begin() => new()
        {
            Name = club?.Name ?? "",
            Description = club?.Description ?? "",
            Type = club?.CommunityType ?? CommunityType.Open,
            MinimumLevel = club?.MinimumLevel ?? Rules.MinimumLevelRequiredJoiningCommunity,
            MinimumChips = club?.MinimumChips ?? 0,
            LocationId = club?.LocationId ?? manager.Config.Locations.FirstOrDefault()?.CommunityLocationId ?? 0,
            Badge = club?.Badge ?? BadgeSewing.FirstOfAll(),
        };
    }

    private static CommunityConfig Rules => CommunityManager.Instance.Config.Config;

    /// <summary>Whether the player has changed the badge. Always true for a new club.</summary>
    private bool HasOtherBadge => !m_Sewing.Badge.Equals(m_Old?.Badge);

    public bool HasUnsavedChanges => !m_IsNew && (HasOtherBadge || HasOtherRules);

    private bool HasOtherRules => m_Old is not { } old || (m_About.Value.Trim(), m_Plan.Type, m_Plan.MinimumLevel, m_Plan.MinimumChips, m_Plan.LocationId)
        != (old.Description, old.CommunityType, old.MinimumLevel, old.MinimumChips, old.LocationId);

    private static Label Heading(string key, float y) =>
        new(Text.Key(key), TextLook.Faint, 22) { Pivot = Anchors.Left, Position = new Vector2(-16, y), MaxWidth = 680 };

    private static string Price => Amounts.Written(Rules.CreatePriceValue);

    private static Node PriceTag() => new()
    {
        Content =
        {
            new Label(Text.Key("BANNER_COSTS"), TextLook.Faint, 24)
            { Pivot = Anchors.Left, Position = new Vector2(-12, -300), MaxWidth = 274, Wraps = true, PrefersOneLine = true, LineHeight = 1.05f },
            new Row
            {
                Spacing = 10,
                Pivot = Anchors.Left,
                Position = new Vector2(-14, -350),
                Content = { new Image(Rules.CostsChips ? "icons/chips" : "icons/board_money", 50), new Label(Price, TextLook.DarkBold, 34) },
            },
        },
    };

    private Sheet Place()
    {
        ShowPlace();
        return new Sheet(() => PopupManager.Instance.Show(new LocationChoice(Location(), location =>
        {
            m_Plan.LocationId = location.CommunityLocationId;
            ShowPlace();
            Judge();
        })))
        {
            Name = "PlaceRow",
            Size = new Vector2(688, 76),
            Position = new Vector2(328, -30),
            Content =
            {
                new Image("icons/globe", 54) { X = -296 },
                new Label(Text.Key("CLUB_WHERE"), TextLook.DarkBold, 27) { Pivot = Anchors.Left, X = -252, MaxWidth = 240 },
                m_Place,
                new Image("icons/arrow_right", 40) { X = 310, Tint = "#C99A62" },
            },
        };
    }

    private CommunityLocation Location() => CommunityManager.Instance.Config.LocationOf(m_Plan.LocationId);

    private void ShowPlace() => m_Place.Text = Text.Key(Location().NameLanguageKey);

    private long NextLevel(int direction)
    {
        var lowest = Rules.MinimumLevelRequiredJoiningCommunity;
        return Math.Clamp(m_Plan.MinimumLevel + direction, lowest, Math.Max(lowest, LevelManager.Instance.Levels.Count));
    }

    /// <summary>Returns the next step of the required chips, even if the present value is between two steps.</summary>
    private long NextChips(int direction) => direction > 0
        ? m_Chips.Where(step => step > m_Plan.MinimumChips).DefaultIfEmpty(m_Chips[^1]).First()
        : m_Chips.Where(step => step < m_Plan.MinimumChips).DefaultIfEmpty(0).Last();

    private void Judge()
    {
        (m_Plan.Name, m_Plan.Description, m_Plan.Badge) = (m_Name.Value, m_About.Value, m_Sewing.Badge);
        // A club needs a name and a description.
        m_Save.Interactable = (HasOtherBadge || HasOtherRules) && ClubNames.Tidy(m_Name.Value).Length > 0 && m_About.Value.Trim().Length > 0;
    }

    private async Task Save()
    {
        (m_Plan.Name, m_Plan.Description, m_Plan.Badge) = (ClubNames.Tidy(m_Name.Value), m_About.Value.Trim(), m_Sewing.Badge);
        if (m_IsNew)
        {
            if (await WhyNot(m_Plan.Name) is { } why) PopupManager.Instance.ShowMessage(Text.Key("COMMUNITY_CREATION_FAILED"), why);
            else if (!IsDestroyed) AskToFound();
            return;
        }
        var hasOtherRules = HasOtherRules;
        // Without an answer, the page stays open, so that the player can save what they have written later.
        if (HasOtherBadge && !await CommunityManager.Instance.SetCommunityBadge(m_Sewing.Badge)) return;
        if (hasOtherRules && !await CommunityManager.Instance.EditCommunity(m_Plan)) return;
        if (!IsDestroyed) m_Done();
    }

    /// <summary>
    /// Returns what is wrong with a new club's name, so that the player knows it before they pay. Null if nothing was found; the server can
    /// still refuse the name.
    /// </summary>
    private static async Task<Text?> WhyNot(string name)
    {
        if (!ClubNames.IsName(name)) return Text.Key(PlainText.CanBeRead(name) ? "COMMUNITY_ERROR_INVALID_NAME" : "NAME_UNKNOWN_LETTERS");
        var alike = await CommunityManager.Instance.SearchCommunity(new()
        { Name = name, LocationId = CommunityManager.Instance.Config.Locations[0].CommunityLocationId });
        return alike?.Communities.Any(club => club.Name.Equals(name, StringComparison.OrdinalIgnoreCase)) == true
            ? Text.Key("COMMUNITY_ERROR_NAME_EXISTS") : (Text?)null;
    }

    private void AskToFound()
    {
        var need = new OutOfCurrency(Rules.CostsChips ? ShopProductCurrencyType.Chips : ShopProductCurrencyType.HalvestraMoney, Rules.CreatePriceValue);
        if (ShopManager.Instance.HelpOut(need)) return;
        if (need.Missing > 0) PopupManager.Instance.ShowMessage(Text.Key("COMMUNITY_CREATION_FAILED"), Text.Key(CommunityLine.TooLittleMoney));
        else PopupManager.Instance.Show(new DecisionPopupParams
        {
            Title = Text.Key("CREATE_COMMUNITY"),
            Message = Text.Key(Rules.CostsChips ? "FOUND_A_CLUB_SURE_CHIPS" : "FOUND_A_CLUB_SURE", ("NAME", m_Plan.Name), ("AMOUNT", Price)),
            YesText = Text.Key("CREATE"),
            NoText = Text.Key("NOT_YET"),
            YesAction = () => _ = m_Save.Locked(() => CommunityManager.Instance.CreateCommunity(m_Plan)),
        });
    }
}
