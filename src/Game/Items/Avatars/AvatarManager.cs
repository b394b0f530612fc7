using Quillfern.Engine.Ui;
using Quillfern.GameBase.Core;
using Quillfern.GameBase.Core.Events;
using Quillfern.GameBase.Core.Loading;
using Quillfern.GameBase.Core.Player;
using Quillfern.GameBase.Net.Http;
using Quillfern.GameBase.Social;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Http;
using Quillfern.Protocol.Items;

namespace Quillfern.Game.Items;

/// <summary>Manages the portraits that players can choose.</summary>
public sealed class AvatarManager : PlayerManager<AvatarManager>
{
    /// <summary>All portraits, whether the player has them or not.</summary>
    public IReadOnlyList<ItemData> ItemAvatarList => ItemManager.Instance.GetAllItemsByAppearanceType(AppearanceTypes.AVATAR);

    /// <summary>
    /// The player's own photos in social networks, in the form of portraits. They aren't items: their <see cref="ItemData.ItemId"/> is the
    /// negative number of the network.
    /// </summary>
    public IReadOnlyList<ItemData> PlatformAvatarList { get; private set; } = [];

    private static UserInformation User => UserManager.Instance.Information;

    public bool IsWorn(ItemData avatar) => avatar.ImageUrl == User.Avatar || Portraits.ItemOf(User.Avatar) == avatar.ItemId;

    /// <summary>Asks the server to change the player's portrait. If the server agrees, everybody sees the new one.</summary>
    public async Task SelectAvatar(ItemData avatar)
    {
        if (IsWorn(avatar)) return;
        var reply = await ExternalCommunicationManager.Instance.Ask(
            avatar.ItemId < 0 ? new SelectAvatar { AvatarType = -avatar.ItemId, ItemId = -1 } : new SelectAvatar { ItemId = avatar.ItemId });
        if (IsDestroyed || reply.IsExplained) return;
        if (reply.IsResult(out var selected) && selected.Success) Wear(avatar.ImageUrl);
        else Regret(selected?.Message?.MessageCode == AvatarRefusal.NOT_OWNED ? "USER_EQUIP_AVATAR_BLOCKED_" : "USER_CHANGE_AVATAR_FAILED_");

        static void Regret(string text) =>
            PopupManager.Instance.Show(new ErrorMessagePopupParams { Title = Text.Key(text + "TITLE"), Message = Text.Key(text + "MESSAGE") });
    }

    protected override void OnCreate()
    {
        PlayerPictures.AddressOfItem = static item => ItemManager.Instance.GetItemData(item)?.ImageUrl ?? "";
        Hear(LoadEvents.OnGameDataRead, LoadOwn);
        Hear(ItemEvents.OnAllItemsLoaded, ReportLoaded);
        SocialLayerManager.Instance.Listen<AppearanceUpdateData>(ItemCommands.ON_APPEARANCE_CHANGED, ReportChange);
    }

    private void LoadOwn(GameData data)
    {
        var photos = data.All.Objects("availablePlatformAvatars").ToArray();
        PlatformAvatarList =
        [
            .. photos.Select(static photo => new ItemData
            {
                ItemId = -photo.Int("platform"),
                LanguageKeyName = photo.Text("platformName"),
                ImageUrl = photo.Text("url"),
            }),
        ];
        Wear(photos.FirstOrDefault(static photo => photo.Bool("isEquipped")).Text("url", HttpRecord.Read<WornPortrait>(data.All).Address));
    }

    private static void Wear(string picture)
    {
        User.Avatar = picture;
        UserEvents.OnAvatarChanged.Raise(User.UserID, picture);
    }

    /// <summary>Lets everything that shows the player, such as their seat at a table, show how they look now.</summary>
    internal static void ReportChange(AppearanceUpdateData result)
    {
        if (result.AvatarUrl.Length > 0) UserEvents.OnAvatarChanged.Raise(result.UserId, result.AvatarUrl);
        if (result.Nickname.Length > 0) UserEvents.OnNameChanged.Raise(result.UserId, result.Nickname);
        if (result.RingId > 0) UserEvents.OnRingIdChanged.Raise(result);
        if (result.Level > 0) UserEvents.OnOthersLevelChanged.Raise(result.UserId, result.Level);
    }

    private static void ReportLoaded() => LoadEvents.OnLoadPercentageIncreased.Raise(LoadState.AvatarsLoaded);
}
