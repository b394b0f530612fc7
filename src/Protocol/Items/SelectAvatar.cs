using Quillfern.Protocol.Http;

namespace Quillfern.Protocol.Items;

/// <summary>Chooses another portrait.</summary>
public sealed class SelectAvatar : HttpRequest<AvatarSelected>
{
    /// <summary>The number of the social network whose photo of the player is chosen; 0 for one of the game's portraits.</summary>
    public int AvatarType;

    /// <summary>-1 for a photo.</summary>
    public int ItemId;

    public override string Path => "user/select-avatar";

    protected override void Fields(JsonKeys keys)
    {
        AvatarType = keys.Int("avatarType", AvatarType);
        ItemId = keys.Int("itemId", ItemId);
    }
}

public sealed class AvatarSelected : HttpResult
{
    /// <summary>False if the player doesn't own the portrait. They then keep their present one.</summary>
    public bool Success;
    public int ItemId = -1;

    /// <summary>The reason for a refusal, otherwise null.</summary>
    public AvatarRefusal? Message;

    public override string Name => "SelectAvatar";

    protected override void Fields(JsonKeys keys)
    {
        Success = keys.Success("success", Success);
        ItemId = keys.Int("itemId", ItemId);
        Message = keys.Record("message", Message);
    }
}

public sealed class AvatarRefusal : HttpRecord
{
    /// <summary>The player doesn't own the portrait.</summary>
    public const int NOT_OWNED = 3011;

    public int MessageCode;

    protected override void Fields(JsonKeys keys) => MessageCode = keys.Int("messageCode", MessageCode);
}
